/*
 * Compiles small model and clip texts, builds them into scene objects, lets frames run and
 * compares bones, bounds and animated values with what the text asks for. A text goes through
 * ModelCompiler.Compile to bytes and through Model.Read to a Model, whose Create makes the object
 * tree with a ClipPlayer; Build gives a Model directly, and ClipCompiler with AnimationClip.Read
 * does the same for a lone clip. The expected values after a number of frames fit steps of about
 * 1/30 second. Mistakes in a text must end in a ContentException, damaged bytes in an
 * InvalidDataException.
 */
using System.Numerics;
using Builder;
using Builder.Models;
using Stage;

namespace Tests.Stage;

[Collection("stage")]
public sealed class ModelTests : StageFixture
{
    /// <summary>
    /// The right arm has no parts of its own: "like arm-left" copies the left one mirrored, which
    /// also gives a bone hand-right that the text never names. The numbers below are worked out
    /// from this text, so a change here moves them too.
    /// </summary>
    private const string Crane = """
        # A crane with an arm that swings.
        color steel #8090a0
        bone mast 0 0 0
          cylinder 0.2 2 at 0 1 0 steel to #ffffff
          bone arm-left 0.1 2 0
            tube 0.1, 0 0 0, 1 0 0, 2 0 0 steel joint hand-left 0.2
            bone hand-left 1 0 0
              box 0.2 0.3 0.2 round 0.05 at 1 0 0 double steel
          bone arm-right -0.1 2 0 like arm-left
        clip swing 2 loop
          arm-left turn 0 0 0 0, 0.5 0 90 0
          arm-right turn like arm-left after 0.5 mirrored
        clip rest 1
          mast move 0 0 0 0, 1 0 1 0
        """;

    [Fact]
    public void A_model_stands_in_the_scene_as_its_source_says()
    {
        var model = Model.Read(ModelCompiler.Compile(Crane, "crane.model"), "crane");

        Assert.Equal(["mast", "arm-left", "hand-left", "arm-right", "hand-right"], model.Bones.Select(b => b.Name));
        // The places of arm and hand, the box's offset and half its width add up: 0.1 + 1 + 1 +
        // 0.1 = 2.2.
        Assert.Equal(2.2f, model.Mesh.Bounds.Max.X, 1);
        Assert.Equal(-model.Mesh.Bounds.Max.X, model.Mesh.Bounds.Min.X, 3);
        // Outside is outside on both sides: normals look away from the middle of the arm's end.
        for (var i = 0; i < model.Mesh.Vertices.Length; i++)
            if (MathF.Abs(model.Mesh.Vertices[i].X) > 2.195f)
                Assert.True(model.Mesh.Normals[i].X * model.Mesh.Vertices[i].X > 0);

        var crane = model.Create();
        var hand = crane.Child("mast/arm-right/hand-right")!.Transform;
        Assert.Equal(new Vector3(-1.1f, 2, 0), hand.Position);
        // About one second is half of the two-second clip, where the left arm's key at share 0.5
        // says 90 degrees. The right arm runs half a clip later and is just at its first key.
        Frames(31);
        Assert.Equal(90, crane.Child("mast/arm-left")!.Transform.LocalEuler.Y, 0);
        // An angle near 0 may be read as nearly 360; the sine is about 0 for both.
        Assert.Equal(0, MathF.Sin(crane.Child("mast/arm-right")!.Transform.LocalEuler.Y * MathF.PI / 180), 1);

        // The other clip brings the arm back.
        crane.Get<ClipPlayer>()!.Play("rest");
        // The clip "rest" names only the mast, so the arm must fall back to its own pose and not
        // keep the last angle.
        Frames(2);
        Assert.Equal(0, crane.Child("mast/arm-left")!.Transform.LocalEuler.Y, 1);
    }

    [Fact]
    public void A_model_is_made_with_others_and_can_stand_for_another_camera()
    {
        var folder = Directory.CreateTempSubdirectory("farm-models").FullName;
        Directory.CreateDirectory(Path.Combine(folder, "animals"));
        File.WriteAllText(Path.Combine(folder, "animals", "fox.model"), "bone body 0 1 0\n  box 1 1 1 #ff8800\nclip sit 1\n  body move 0 0 -1 0\n");
        // The second source repeats "sit" with another length and turns a tail that the fox lacks.
        // The first "sit" must win, with length 1, and the unknown bone must be passed over,
        // though in a model's own clip it would be a mistake.
        File.WriteAllText(Path.Combine(folder, "animals", "sly.moves"), "clip sit 9\nclip run 1 loop\n  tail turn 0 0 0 0\n  body move 0 0 1 0\n");
        var shelf = new ModelShelf(SourceFile.FindAll(folder));

        var fox = ModelCompiler.Build("size 0.5\nstand 90 0\nclips fox@\nuse fox\nuse sly\n", "farm-fox.model", shelf);

        Assert.Equal(["fox@sit", "fox@run"], fox.Clips.Select(c => c.Name));
        Assert.Equal(1, fox.Clips[0].Length);
        var thing = fox.Create();
        // A move is added to the bone's place: 1 + 1 = 2 up, halved by the size to 1, then tilted
        // by 90 degrees to z = -1.
        thing.Get<ClipPlayer>()!.Play("fox@run");
        Frames();
        // Tilted all the way, what was up comes towards the camera.
        Assert.True(Vector3.Distance(new Vector3(0, 0, -1), thing.Child("stand/body")!.Transform.Position) < 1e-3f);
        Assert.Equal(0.5f, fox.Mesh.Bounds.Size.X, 3);
        Assert.Contains("there is no model", Assert.Throws<ContentException>(() => ModelCompiler.Compile("use wolf", "m", shelf)).Message);
        Directory.Delete(folder, true);
    }

    [Theory]
    [InlineData("bone a 0 0 0\n  box 1 1", "m(2): a box needs 3 numbers")]
    [InlineData("box 1 1 1", "m(1): the box belongs below a bone")]
    [InlineData("bone a 0 0 0\n\n  ball 1 pink", "m(3): \"pink\" is neither an option nor a colour")]
    [InlineData("bone a 0 x 0", "m(1): the bone's place y should be a number, not \"x\"")]
    [InlineData("bone a 0 0 0\n  bone a 0 0 0", "m(2): the bone \"a\" stands in line 1 already")]
    [InlineData("bone a 0 0 0\nclip go 1\n  b turn 0 0 0 0", "m(3): there is no bone \"b\" above")]
    [InlineData("bone a 0 0 0\nclip go 1\n  a turn 0.5 0 0 0, 0.2 0 0 0", "m(3): times are shares of the clip: from 0 to 1, each above the one before")]
    [InlineData("bone a 0 0 0\n  ball 1 joint b", "m(2): there is no bone \"b\"")]
    public void A_mistake_is_named_with_file_and_line(string source, string problem)
    {
        Assert.Equal(problem, Assert.Throws<ContentException>(() => ModelCompiler.Compile(source, "m")).Message);
    }

    [Fact]
    public void A_clip_of_its_own_moves_what_it_names()
    {
        var clip = AnimationClip.Read(ClipCompiler.Compile("""
            # The window opens.
            clip 2 hold
            . scale 0 0 0 0, 0.5 1 1 1
            title Light.Intensity 0 10, 1 20
            title CanvasGroup.Alpha 0 0.25, 0.75 1 steps
            """, "open.anim"), "open");
        var window = new SceneObject("window");
        var title = new SceneObject("title", window).Add<Light>();
        var group = title.SceneObject.Add<CanvasGroup>();
        var player = window.Add<ClipPlayer>();
        player.Add(clip);
        player.Play("open");
        // About half a second is share 0.25 of the clip: the scale is halfway to its key at 0.5.
        // The alpha has "steps" and so stays at 0.25 until share 0.75; blended, it would be 0.5 by
        // now.
        Frames(16);
        Assert.Equal(0.5f, window.Transform.LocalScale.X, 2);
        Assert.Equal(0.25f, group.Alpha);
        // Now the two seconds are over, and "hold" keeps the last values where a loop would begin
        // again.
        Frames(60);
        Assert.Equal(1, window.Transform.LocalScale.X);
        Assert.Equal(20, title.Intensity, 3);
        Assert.Equal(1, group.Alpha);

        Assert.Equal("m(2): an object can move, turn and scale, and its components have numbers (\"CanvasGroup.Alpha\"), but no \"alpha\"",
            Assert.Throws<ContentException>(() => ClipCompiler.Compile("clip 1\n. alpha 0 1", "m")).Message);
    }

    [Fact]
    public void A_damaged_model_is_refused()
    {
        var bytes = ModelCompiler.Compile(Crane, "crane.model");
        Assert.Throws<InvalidDataException>(() => Model.Read(bytes[..^20], "crane"));
        Assert.Throws<InvalidDataException>(() => Model.Read([1, 2, 3], "crane"));
    }
}
