/*
 * Checks finding, layering and pooling of scene objects. Each test builds a small tree of
 * SceneObject instances on the stage that StageFixture provides, and then calls the static helpers
 * or a pool on it. TemplatePool is tested as an instance of its own, while TemplatePoolHelper
 * keeps shared state, which its test clears at the end.
 */
using System.Numerics;
using BrixEngine;
using Stage;
using Tests.Stage;
using Utils;

namespace Tests.Core;

[Collection("stage")]
public class SceneObjectTests : StageFixture
{
    [Fact]
    public void Things_below_an_object_are_found_by_name_and_path()
    {
        var root = new SceneObject("ship");
        var mast = new SceneObject("mast", root);
        // Inactive on purpose: the search by name must find it all the same.
        var flag = new SceneObject("flag", mast, active: false);
        // A child with this name must not win, since GetBindPoint answers the root itself for
        // "self".
        _ = new SceneObject("self", root);

        Assert.Same(flag, SceneObjectUtils.FindChild(root, "flag"));
        Assert.Same(root.Transform, SceneObjectUtil.GetBindPoint(root, "self"));
        Assert.Null(SceneObjectUtil.GetBindPoint(root, "anchor"));
        Assert.Equal("ship/mast/flag", SceneObjectUtils.GetHierarchyPath(flag.Transform));
        // The given start is part of the path, so it begins with mast and not with flag.
        Assert.Equal("mast/flag", SceneObjectUtils.GetHierarchyPath(flag.Transform, mast.Transform));
    }

    [Fact]
    public void What_lights_the_scene_keeps_its_layer()
    {
        var root = new SceneObject("lamp");
        var glow = new SceneObject("glow", root) { Layer = LayerDef.Effect };
        var bulb = new SceneObject("bulb", glow) { Layer = LayerDef.Default };

        // Without enforceSet, glow keeps its Effect layer, yet the walk goes on below it and still
        // changes bulb.
        SceneObjectUtil.SetLayer(root, LayerDef.SceneObj, enforceSet: false);
        Assert.Equal([LayerDef.SceneObj, LayerDef.Effect, LayerDef.SceneObj], new[] { root, glow, bulb }.Select(thing => thing.Layer));

        SceneObjectUtil.SetLayer(root, LayerDef.UI, enforceSet: true);
        Assert.Equal(LayerDef.UI, glow.Layer);
    }

    [Fact]
    public void A_pool_makes_copies_and_uses_them_again()
    {
        var pool = new TemplatePool();
        var original = new SceneObject("coin").Add<MeshRenderer>();

        var first = pool.Spawn(original, new Vector3(1, 2, 3));
        Assert.NotSame(original, first);
        Assert.Equal(new Vector3(1, 2, 3), first.Transform.Position);

        pool.Recycle(first);
        // A recycled copy is switched off and counted as idle; the next Spawn returns that same
        // object, switched on again.
        Assert.Equal((1, false), (pool.Count(original), first.SceneObject.ActiveSelf));
        Assert.Same(first, pool.Spawn(original));
        Assert.True(first.SceneObject.ActiveSelf);

        // The original never came out of Spawn, so the pool destroys it instead of keeping it.
        pool.Recycle(original);
        Assert.True(original.IsDestroyed);
    }

    [Fact]
    public void The_shared_pool_hands_out_upright_copies_and_forgets_them_without_harm()
    {
        var original = new SceneObject("coin").Add<MeshRenderer>();
        var turned = TemplatePoolHelper.Spawn(original, Vector3.One, Quaternion.CreateFromAxisAngle(Vector3.UnitY, 1));
        var idle = TemplatePoolHelper.Spawn(original);
        TemplatePoolHelper.Recycle(turned);
        TemplatePoolHelper.Recycle(idle);

        // The copy recycled first comes back first. Its earlier place and turn must be gone,
        // because this Spawn names neither.
        Assert.Same(turned, TemplatePoolHelper.Spawn(original));
        Assert.Equal((Vector3.Zero, Quaternion.Identity), (turned.Transform.Position, turned.Transform.LocalRotation));
        Assert.Equal([idle], TemplatePoolHelper.getObjectsByTemplate(original));

        // Clear only forgets: the idle copy is not destroyed, and the one in use stays active.
        TemplatePoolHelper.Clear();
        Assert.Equal((0, false, true), (TemplatePoolHelper.Count(original), idle.IsDestroyed, turned.SceneObject.ActiveSelf));
    }
}
