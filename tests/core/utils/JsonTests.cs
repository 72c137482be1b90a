/*
 * Tests how Json fills existing objects, picks classes by registered $type names and writes them
 * back, and how JsonUtil turns table cells into values. The constructor registers Walk before each
 * test; as that registry is shared, the class belongs to the globals collection.
 */
using System.Numerics;
using System.Text.Json;
using BrixEngine.Implement;

namespace Tests.Core;

[Collection(GlobalsCollection.Name)]
public class JsonTests
{
    public JsonTests()
    {
        JsonUtil.InitJson();
        Json.RegisterType("Farm.Walk", typeof(Walk));
    }

    [Fact]
    public void An_act_is_filled_with_steps_of_different_classes()
    {
        var act = new Act { Length = 3, Kept = "kept" };
        // Names match regardless of case, unknown ones are skipped, and Kept, which the text does
        // not mention, keeps its value. Quaternions are written with w first, so 1|0|0|0 is the
        // identity.
        Json.Fill(act, """{"length": 2.5, "unknown": 1, "Steps": [{"$type": "Farm.Walk", "to": "0|1.5|0", "Turn": "1|0|0|0", "Mode": 1}]}""");

        var walk = Assert.IsType<Walk>(Assert.Single(act.Steps));
        Assert.Equal((2.5f, "kept", new Vector3(0, 1.5f, 0), Quaternion.Identity, Mode.Fast), (act.Length, act.Kept, walk.To, walk.Turn, walk.Mode));
    }

    /// <summary>
    /// Besides types that are not registered, a step without $type, a text in place of a number and
    /// a cut-off file must all throw.
    /// </summary>
    [Theory]
    [InlineData("""{"Steps": [{"$type": "System.Diagnostics.Process"}]}""")]
    [InlineData("""{"Steps": [{"$type": "Tests.Core.JsonTests+Walk"}]}""")] // exists, but is not registered
    [InlineData("""{"Steps": [{}]}""")]
    [InlineData("""{"Length": "long"}""")]
    [InlineData("""{"Length": 1""")]
    public void A_file_that_names_other_classes_or_does_not_fit_is_refused(string text) =>
        Assert.ThrowsAny<JsonException>(() => Json.Fill(new Act(), text));

    [Fact]
    public void What_is_written_reads_back()
    {
        var act = new Act { Length = 1, Steps = [new Walk { To = new Vector3(1, 2, 3), Mode = Mode.Fast }] };
        var copy = new Act();
        // Step is abstract, so this works only if Write puts out the $type that Fill needs to make
        // a Walk.
        Json.Fill(copy, Json.Write(act));

        Assert.Equal(new Vector3(1, 2, 3), Assert.IsType<Walk>(Assert.Single(copy.Steps)).To);
        Assert.DoesNotContain("Kept", Json.Write(act, leftOut: JsonFieldTypes.BindPoint));
        Assert.Equal("""{"a":[1,true,null,"农场"]}""", Json.Write(Json.Parse("""{"a": [1, true, null, "农场"]}""")));
    }

    [Fact]
    public void Cells_turn_into_values()
    {
        // Rounded to two places, 1.005 gives 1 and not 1.01.
        Assert.Equal([1.0f, 2.5f], JsonUtil.StringToArray<float>("1.005,2.5", ',', 2));
        Assert.Equal(["a", "", "b"], JsonUtil.StringToStringArray("a||b"));
        // "no" counts as true. An empty cell gives null for a number but stays an empty string for
        // text.
        Assert.Equal([false, true, null, ""], new[] { ("FALSE", typeof(bool)), ("no", typeof(bool)), ("", typeof(int)), ("", typeof(string)) }
            .Select(cell => JsonUtil.ConvertData(cell.Item1, cell.Item2)));
        // Three parts instead of four do not throw but give the identity.
        Assert.Equal(Quaternion.Identity, QuaternionJason.DserializeQuaternion("0|0|1"));
    }

    public enum Mode
    {
        Slow,
        Fast,
    }

    public abstract class Step;

    public class Walk : Step
    {
        public Vector3 To { get; set; }

        public Quaternion Turn { get; set; }

        public Mode Mode { get; set; }
    }

    public class Act
    {
        public float Length;

        /// <summary>
        /// The mark by which Write leaves this property out when asked for leftOut BindPoint.
        /// </summary>
        [JsonField(JsonFieldTypes.BindPoint)]
        public string Kept { get; set; } = "";

        public List<Step> Steps { get; set; } = [];
    }
}
