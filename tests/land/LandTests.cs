/*
 * Checks the compilers of lands and models from short sources written in the tests. Lands.Of
 * compiles a land with the game's own meshes, and the results are read back as a picture or a
 * mesh, so writing and reading are tested together.
 */
using System.Numerics;
using Builder;
using Builder.Models;
using Stage;

namespace Tests.Land;

public sealed class LandTests
{
    [Theory]
    [InlineData("size 8 8\nlake 3", 2, "\"lake\" is no statement")]
    [InlineData("size 8 8\n\nput palm, 1 1", 3, "there is no mesh \"palm\"")]
    [InlineData("size 8 8\npond 1, 1 1, 2 2", 2, "3 places or more")]
    [InlineData("size 8 8\nrow wall apart 0, 1 1, 2 2", 2, "cannot be less")]
    [InlineData("size 8 8\nput oak lod 4, 1 1", 2, "0 to 3")]
    [InlineData("height 2", 1, "no size")]
    public void What_is_wrong_in_a_land_is_told_with_its_line(string source, int line, string reason)
    {
        var fault = Assert.Throws<ContentException>(() => Lands.Of(source));

        Assert.Equal(("test/field.land", line), (fault.File, fault.Line));
        Assert.Contains(reason, fault.Message);
    }

    [Fact]
    public void A_tree_throws_its_shadow_away_from_the_sun()
    {
        var light = Pictures.Decode(Lands.Of("size 20 20\nput oak, 10 10").Make("field-light.png"), "light");

        // The point lies about 2 beyond the oak at 10, 10 on both axes and is half dark, while 7,
        // 7 on the other side stays fully lit.
        Assert.InRange(RedAt(12, 12.2f), 120, 190);
        Assert.Equal(255, RedAt(7, 7));

        // Scales a place on the land of 20 by 20 to a pixel; 4 bytes belong to a pixel, and the
        // first is red.
        int RedAt(float x, float z) => light.Pixels![((int)(z / 20 * light.Height) * light.Width + (int)(x / 20 * light.Width)) * 4];
    }

    [Fact]
    public void A_mapped_solid_keeps_its_uv_and_its_alpha_on_the_way_through_a_file()
    {
        var model = Model.Read(ModelCompiler.Compile("bone sign 0 0 0\n  box 4 2 1 mapped #ffffff80", "sign.model"), "sign");
        var mesh = MeshFile.Read(MeshFile.Write(model.Mesh), "sign");

        var front = Enumerable.Range(0, mesh.Vertices.Length).Where(i => mesh.Normals[i].Z < -0.9f).ToList();
        Assert.Equal(4, front.Count);
        // The corner -2, -1 of the 4 by 2 face maps to 0, 0, and 2, 1 maps to 1, 1.
        Assert.All(front, i => Assert.Equal(mesh.Vertices[i].AsVector2() / new Vector2(4, 2) + new Vector2(0.5f), mesh.Uv[i]));
        Assert.All(front, i => Assert.Equal((new Vector2(mesh.Uv[i].X, 0), 128), (mesh.Uv2[i], mesh.Colors[i].A)));
    }

    [Fact]
    public void A_mesh_that_is_cut_short_is_refused_by_name()
    {
        var bytes = MeshFile.Write(Primitives.Cube);

        // Tries every length from 0 to one byte short of the whole.
        for (var length = 0; length < bytes.Length; length++)
            Assert.StartsWith("cube.mesh: ", Assert.Throws<InvalidDataException>(() => MeshFile.Read(bytes[..length], "cube.mesh")).Message);
    }
}
