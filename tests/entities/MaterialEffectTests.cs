/*
 * Checks what an actor's renderer shows while material effects start, stack and stop. The
 * constructor gives the person's template two materials of different shaders, so that an effect
 * limited to one source shader can be told from one that covers both. The tests then drive the
 * actor and compare Shown, the shader names in slot order: the base slots come first and added
 * materials, such as shadow and outline, follow them. Where names are not enough, they compare the
 * material objects, to tell a copy from a base or shared material.
 */
using BrixEngine;
using BrixEngine.Implement;
using Stage;

namespace Tests.Entities;

[Collection("stage")]
public sealed class MaterialEffectTests : WorldFixture
{
    private const string Lit = "Models/Lit", Unlit = "Unlit/Color", Glaze = "sf/role-Glaze", Outline = "sf/role-Outline", Planar = "sf/planar-shadow";

    private static readonly Color red = new(1, 0, 0), blue = new(0, 0, 1);

    private readonly BrixActorEntity actor;
    private readonly Renderer skin;

    /// <summary>An actor with two materials of different shaders.</summary>
    public MaterialEffectTests()
    {
        // The store's source is called directly for a new figure, which is then stored under the
        // same name. This has to come before Actor(), which loads the person by that name.
        var figure = (SceneObject)Store.Source!(Person)!;
        figure.Get<Renderer>()!.SharedMaterials = [StandardMaterials.Lit, new Material(Shader.Find(Unlit)!)];
        Store.Add(Person, figure);
        actor = Actor();
        skin = actor.Renderers![0];
    }

    /// <summary>
    /// A destroyed material converts to false, so it shows up by that word in a failed comparison
    /// and its shader is not read.
    /// </summary>
    private string[] Shown => [.. skin.SharedMaterials.Select(material => material ? material.Shader.Name : "destroyed")];

    [Fact]
    public void An_effect_hides_the_materials_of_its_source_shader_and_takes_new_values_in_place()
    {
        // Red is set before the effect starts, because the effect copies _Color from the base
        // material when it is made.
        actor.SetColor("_Color", red);
        var ice = new MaterialEffectInfo { name = "ice", shaderName = Glaze, sourceShaderName = Lit, materialCopyColorParamDic = ["_Color"] };
        actor.ReplaceShader(ice);
        var copy = skin.SharedMaterials[0];
        // The same effect name comes with one more colour. The copy fetched before this call must
        // turn blue, which proves that the material in use is updated and not exchanged.
        actor.ReplaceShader(ice with { materialColorParamDic = new() { ["_GlazeColor"] = blue } });
        Assert.Equal([Glaze, Unlit], Shown);
        Assert.Equal((red, blue, Glaze, false), (copy.Color, copy.GetColor("_GlazeColor"), actor.CurShaderName(), actor.IsOriginalShader()));

        actor.StopShader("ice", destory: true);
        Assert.Equal([Lit, Unlit], Shown);
        // The base keeps its red while the shared Lit material is still white, so the colour went
        // to a material of the actor's own.
        Assert.Equal((red, Color.White, "Brix", true), (skin.SharedMaterials[0].Color, StandardMaterials.Lit.Color, actor.CurShaderName(), copy.IsDestroyed));
    }

    /// <summary>
    /// While ice shows Glaze in both slots, rim still finds the Unlit slot, because source shaders
    /// are matched against the base materials. Rim becomes part of the base, so stopping it
    /// afterwards leaves Outline in slot 1.
    /// </summary>
    [Fact]
    public void An_effect_is_made_from_the_base_materials_whatever_shows_and_one_that_became_the_base_stays()
    {
        actor.ReplaceShader(new MaterialEffectInfo { name = "ice", shaderName = Glaze });
        actor.ReplaceOriginalShader(new MaterialEffectInfo { name = "rim", shaderName = Outline, sourceShaderName = Unlit });
        actor.StopShader("ice", destory: true);
        actor.StopShader("rim", destory: true);
        Assert.Equal([Lit, Outline], Shown);
    }

    [Fact]
    public void An_effect_without_its_shader_is_reported_and_changes_nothing()
    {
        actor.ReplaceShader(new MaterialEffectInfo { name = "fog", shaderName = "no/such" });
        Assert.Equal([Lit, Unlit], Shown);
        Assert.Contains("can not find shader render no/such", Assert.Single(Problems));
    }

    [Fact]
    public void Removing_an_added_effect_takes_only_its_own_material_which_is_used_again()
    {
        var second = new MaterialInfo { name = "second coat", newShaderName = Lit };
        actor.AddMaterialEffect(second);
        // Adding the same effect twice must give one extra slot, not two.
        actor.AddMaterialEffect(second);
        var added = skin.SharedMaterials[^1];
        Assert.Equal([Lit, Unlit, Lit], Shown);

        actor.RemoveMaterialEffect(second);
        Assert.Equal([Lit, Unlit], Shown);
        actor.ActorOutlineSwtich(true);
        // The outline takes over the very material that was just removed: the object is the same,
        // and only its shader has changed from Lit to Outline.
        Assert.Equal((added, Outline), (skin.SharedMaterials[^1], added.Shader.Name));
    }

    [Fact]
    public void Replaced_effects_form_a_stack_under_the_added_ones()
    {
        actor.ShadowType = EShadowType.E_PlanarShadow;
        // Names and values are paired by position, so _GlazeColor gets red. The second pair must
        // not disturb the first.
        actor.ReplaceMaterialEffect(Replacing("ice", Lit, Glaze) with { properties = ["_GlazeColor", "_Unknown"], values = [red, 1f] });
        actor.ReplaceMaterialEffect(Replacing("gold", Unlit, Glaze));
        // Rim names Lit although slot 0 shows Glaze by now. Slot 0 thus carries ice with rim on
        // top, and slot 1 only gold.
        actor.ReplaceMaterialEffect(Replacing("rim", Lit, Outline));
        Assert.Equal([Outline, Glaze, Planar], Shown);

        // Taking rim off uncovers ice in slot 0, and taking gold off uncovers the base in slot 1.
        // The shadow stays last throughout.
        actor.StopMaterialEffect("rim");
        actor.StopMaterialEffect("gold");
        Assert.Equal([Glaze, Unlit, Planar], Shown);
        Assert.Equal((red, LayerDef.Player), (skin.SharedMaterials[0].GetColor("_GlazeColor"), skin.SceneObject.Layer));

        actor.StopAllMatEffect();
        actor.ShadowType = EShadowType.E_None;
        Assert.Equal([Lit, Unlit], Shown);
        // The base material never received _GlazeColor, and the layer returns to Default along
        // with the end of the shadow.
        Assert.Equal((false, LayerDef.Default), (skin.SharedMaterials[0].Has("_GlazeColor"), skin.SceneObject.Layer));
    }

    /// <summary>
    /// Ice starts before the outline and ends after it. Later replacements must build on the base
    /// materials plus the outline, whether or not the copies of ice were destroyed.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_effect_that_began_under_another_look_does_not_bring_it_back(bool destroys)
    {
        actor.ReplaceShader(new MaterialEffectInfo { name = "ice", shaderName = Glaze });
        actor.ActorOutlineSwtich(true);
        actor.StopShader("ice", destroys);

        // Here the planar shader is an ordinary replacement for slot 1, not the shadow that
        // ShadowType adds behind the base slots.
        actor.ReplaceMaterialEffect(Replacing("gold", Unlit, Planar));
        Assert.Equal([Lit, Planar, Outline], Shown);
        actor.StopAllMatEffect();
        Assert.Equal([Lit, Unlit, Outline], Shown);
    }

    [Fact]
    public void Shadow_and_outline_come_and_go_whatever_look_the_actor_has()
    {
        actor.ShadowType = EShadowType.E_PlanarShadow;
        actor.ReplaceShader(new MaterialEffectInfo { name = "ice", shaderName = Glaze });
        Assert.Equal([Glaze, Glaze, Planar], Shown);
        // Both changes happen while ice is worn. If stopping ice put back the list from its start,
        // the shadow would return and the outline would be lost.
        actor.ActorOutlineSwtich(true);
        actor.ShadowType = EShadowType.E_None;
        actor.StopShader("ice", destory: true);
        Assert.Equal([Lit, Unlit, Outline], Shown);
    }

    [Fact]
    public void A_figure_that_was_given_a_material_of_its_own_in_the_pool_does_not_come_back_invisible()
    {
        var first = Actor();
        var skin = first.Renderers![0];
        first.Destroy();
        // The pooled figure gets a material of its own here, which the next actor then finds on
        // it. That actor's end must not leave a destroyed material behind for the third.
        skin.Material!.Color = Color.Black;
        var second = Actor();
        second.ActorOutlineSwtich(true);
        second.Destroy();

        Assert.True(Actor().Renderers![0].SharedMaterial);
    }

    [Fact]
    public void After_a_reload_the_actor_has_his_plain_look_and_takes_his_effects_again()
    {
        actor.ActorOutlineSwtich(true);
        actor.ReplaceMaterialEffect(Replacing("ice", Lit, Glaze));
        actor.Reload();
        Assert.Same(skin, actor.Renderers![0]);
        Assert.Equal([Lit, Unlit], Shown);
        // The outline was already on before the reload, so the switch must not take this call for
        // a repetition.
        actor.ActorOutlineSwtich(true);
        Assert.Equal([Lit, Unlit, Outline], Shown);
    }

    [Fact]
    public void A_model_that_joins_later_takes_the_effect_that_the_others_wear()
    {
        actor.ReplaceShader(new MaterialEffectInfo { name = "ice", shaderName = Glaze });
        var hat = new SceneObject("hat", actor.SceneObject).Add<MeshRenderer>();
        hat.SharedMaterials = [StandardMaterials.Lit];

        // The hat joined after ice had started. This call followed by the same effect again must
        // cover the hat, and one stop must then restore both renderers.
        actor.UpdateSharedMaterials(["ice"]);
        actor.ReplaceShader(new MaterialEffectInfo { name = "ice", shaderName = Glaze });
        Assert.Equal(Glaze, hat.SharedMaterial!.Shader.Name);

        actor.StopShader("ice", destory: true);
        Assert.Equal([Lit, Lit], [hat.SharedMaterial!.Shader.Name, Shown[0]]);
    }

    [Fact]
    public void The_end_of_the_keeper_destroys_the_entitys_own_materials_and_never_the_shared_ones()
    {
        actor.SetColor("_Color", red);
        // This material lies hidden under ice when the keeper ends, yet it has to be destroyed as
        // well as the visible copy.
        var own = skin.SharedMaterials[0];
        actor.ReplaceShader(new MaterialEffectInfo { name = "ice", shaderName = Glaze });
        var copy = skin.SharedMaterials[0];

        actor.GetComponent<BrixEntityMaterial>()!.OnDestroy();
        Frame();

        Assert.Equal((true, true, false), (own.IsDestroyed, copy.IsDestroyed, StandardMaterials.Lit.IsDestroyed));
    }

    private static MaterialInfo Replacing(string name, string source, string shader) => new() { name = name, sourceShaderName = source, newShaderName = shader };
}
