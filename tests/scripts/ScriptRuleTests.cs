/*
 * Compiles small sources and hands them to the script host, to pin down what its rules refuse and
 * what they let pass. Refusals are provoked with RegisterBindings, whose exception must name the
 * class or member and the reason; accepted scripts only go through Check, which returns the
 * breaches it finds. Nothing in these scripts is run. The last test edits a compiled assembly so
 * that it names things which the client lacks.
 */
using BrixGame.ScriptHost;
using Mono.Cecil;

namespace Tests.Scripts;

public sealed class ScriptRuleTests
{
    /// <summary>
    /// A minimal widget class that rows put in front of their own source. It ends in a space so
    /// that the next declaration can follow directly.
    /// </summary>
    private const string Card = "public class Card : GameUIComponent; ";

    /// <summary>
    /// The second value needs to be only a part of the message, so some rows stop early. Code in a
    /// lambda, a routine or an async method is still reported under the method that holds it: the
    /// row with "() =&gt; () =&gt; GetType()" expects "Cow.Moo".
    /// </summary>
    [Theory]
    [InlineData("class Cow : AbstractModule;", "Cow: derives from AbstractModule, which has no adaptor")]
    [InlineData("class Cow : BrixModule { public override void LateUpdate() { } }", "Cow.LateUpdate: overrides what BrixModuleAdapter does not forward")]
    [InlineData("class Cow : Building { public override bool CheckBuildingValid() => false; }", "Cow.CheckBuildingValid: overrides what BuildingAdapter")]
    [InlineData("class Cow : Building { void SetPosition(string place) { } }", "Cow.SetPosition: would be called in the place of Building.SetPosition")]
    [InlineData("class Cow(ConfBuildingBasics conf) : Building(conf);", "Cow.ctor: calls a constructor of Building with arguments")]
    [InlineData("class Cow<T> : BrixModule;", "Cow: is generic")]
    [InlineData("interface IMilk; class Cow : BrixModule, IMilk;", "Cow: has a base of the client and implements IMilk")]
    [InlineData("class Cow : IWaitable { public bool IsDone => true; }", "Cow: implements IWaitable of the client")]
    [InlineData("class Cow : IEnumerator { public object Current => null; public bool MoveNext() => false; public void Reset() { } }", "Cow: is a routine written as a class")]
    [InlineData(Card + "class Cow { object Moo(object[] all) => all.OfType<Card>(); }", "Cow.Moo: Card is a type argument of Enumerable.OfType")]
    [InlineData(Card + "class Cow { object Moo(Card card) => card.MakeOptional<Card>(\"\"); }", "Cow.Moo: Card is a type argument of GameUIComponent.MakeOptional")]
    [InlineData(Card + "class Cow { bool Is<T>() => this is T; bool Moo() => Is<Card>(); }", "Cow.Moo: Card is a type argument of Cow.Is")]
    [InlineData(Card + "class Tab : Card; class Cow { public virtual void Moo(Card card) { } public virtual void Moo(Tab tab) { } }", "Cow.Moo: differs from an overload")]
    [InlineData(Card + "class Tab : Card; class Cow { public virtual void Moo(Card card) { } } class Calf : Cow { public virtual void Moo(Tab tab) { } }", "Calf.Moo: differs from an overload")]
    [InlineData(Card + "class Cow { bool Moo(object herd) => herd is Card[]; }", "Cow.Moo: asks for Card[], which cannot be told")]
    [InlineData(Card + "class Cow { bool Moo(object herd) => herd is Dictionary<int, List<Card>>; }", "Cow.Moo: asks for Dictionary<Int32, List<Card>>, which cannot be told")]
    [InlineData("class Cow : BrixModule { Func<object> Moo() => () => MemberwiseClone(); }", "Cow.Moo: calls MemberwiseClone")]
    [InlineData(Card + "class Tab : Card; class Cow { object Moo() => new Tab(); }", "Cow.Moo: makes the widget Tab with \"new\"")]
    [InlineData(Card + "class Cow { object Moo() => BrixGame.Functions.UI.GetHeadUI.SafeInvoke(typeof(Card)); }", "Cow.Moo: passes typeof(Card) on")]
    [InlineData("class Cow { Func<object> Moo() => () => GetType(); }", "Cow.Moo: calls GetType")]
    [InlineData("class Cow { void Moo(SafeAction<char> hook) => hook += _ => { }; }", "Cow.Moo: hands SafeAction<Char>.op_Addition a Action<Char>, which has no shape")]
    [InlineData("class Cow { Action<object, object[]> Moo() => D.log; }", "Cow.Moo: makes a delegate of D.log, which is redirected")]
    [InlineData("class Cow { IEnumerator Moo() { yield return System.IO.File.Exists(\"\"); } }", "Cow.Moo: uses File.Exists, which is not for scripts")]
    [InlineData("class Cow { object Moo() => typeof(Cow).GetMethods(); }", "Cow.Moo: uses Type.GetMethods, which is not for scripts")]
    [InlineData("class Cow { async void Moo() { } }", "Cow.Moo: uses AsyncVoidMethodBuilder.Create")]
    [InlineData("class Cow { unsafe int Moo(int* place) => *place; }", "Cow.Moo: is unsafe code")]
    [InlineData("class Cow { void Moo() => BrixGame.Net.NetworkClient.Instance.Leave(); }", "Cow.Moo: uses NetworkClient.Leave, which is not for scripts")]
    [InlineData("class Cow { object Moo(ConfArea area) => area.sn; }", "Cow.Moo: uses ConfArea.sn, which is not for scripts, open it with \"scripts\" in tables.schema")]
    [InlineData("class Cow { void Moo() => StringUtils.copyFile(\"a\", \"b\"); }", "Cow.Moo: uses StringUtils.copyFile, which is not for scripts")]
    [InlineData("class Cow { object Moo() => Main.Inst.AppDomain; }", "Cow.Moo: uses Main.AppDomain, which is not for scripts")]
    [InlineData("class Cow { void Moo() => MsgHandler.Call(1, this); }", "Cow.Moo: uses MsgHandler.Call, which is not public")]
    public void A_breach_is_named_with_its_place_before_anything_runs(string source, string breach)
    {
        // Under the name "Tests" a source may use the client's internals. Without it the row on
        // MsgHandler.Call would already fail in Compile and never reach the rule.
        using var domain = FixtureScripts.Prepare(FixtureScripts.Compile(source, name: "Tests"));

        Assert.Contains(breach, Assert.Throws<ScriptsRefusedException>(domain.RegisterBindings).Message);
        // A refused assembly must leave no types behind in the domain, not even those that broke
        // no rule.
        Assert.Empty(domain.Types);
    }

    [Fact]
    public void Plain_classes_may_be_copied_asked_for_in_lists_and_override_what_they_inherit()
    {
        // Counterpart to the refused rows. Cow has no base of the client, so List<Cow> and Cow[]
        // can be told apart and MemberwiseClone is allowed. The two Moo methods of Calf differ by
        // Card and Cow, whereas the refused overloads differ only by Card and Tab, which are both
        // widgets.
        using var domain = FixtureScripts.Prepare(FixtureScripts.Compile(Card + """
            class Cow
            {
                public virtual void Moo(Card card) { }
                public object Copy(object herd) => herd is List<Cow> or Cow[] ? MemberwiseClone() : null;
            }
            class Calf : Cow
            {
                public override void Moo(Card card) { }
                public virtual void Moo(Cow mother) { }
            }
            """));

        // Check lists breaches without binding the scripts, so an empty result means that they
        // would not be refused by a rule.
        Assert.Empty(domain.Check());
    }

    [Fact]
    public void Scripts_may_play_groups_of_tweens_and_read_what_texts_said_first()
    {
        // Each member used here must be open to scripts, and each delegate must have a
        // registration: the method group path.RestPath, for one, is handed to the client as a
        // callback.
        using var domain = FixtureScripts.Prepare(FixtureScripts.Compile("""
            class Cow
            {
                void Moo(TweenPath path)
                {
                    path.animationCurve = AnimationCurveUtil.SlowFast;
                    var group = BrixGUITools.GetTweenGroupByIndex(path.SceneObject, 0);
                    group.TweenPlayEndAction = path.RestPath;
                    group.ResetAndPlayForward();
                    foreach (var (text, first) in LazyLoadText.AllLazyLoadTextLoader)
                        text.Content = first;
                }
            }
            """));

        Assert.Empty(domain.Check());
    }

    [Fact]
    public void Scripts_may_close_the_line_and_write_its_frames()
    {
        // Access is granted member by member: Close, IsUserTrigger and SetBufferInt of
        // NetworkClient pass, while a row above expects Leave of the same class to be refused.
        using var domain = FixtureScripts.Prepare(FixtureScripts.Compile("""
            using BrixGame.Net;
            class Cow
            {
                void Moo(byte[] frame)
                {
                    NetworkClient.SetBufferInt(frame, 1, 0);
                    NetworkClient.Instance.IsUserTrigger = true;
                    NetworkClient.Instance.Close();
                }
            }
            """));

        Assert.Empty(domain.Check());
    }

    [Theory]
    [InlineData("Building", "Cow: names BrixGame.BuildingOfTomorrow, which this client does not offer")]
    [InlineData("OnLoad", "Cow.Moo: uses Building.OnLoadOfTomorrow, which this client does not have")]
    [InlineData("Dispose", "'Milk' from assembly")]
    public void Scripts_for_a_newer_client_are_refused_with_class_and_reason(string renamed, string reason)
    {
        // This compiles against the present client, because a source that named missing members
        // would not compile at all. The missing names are made afterwards, in the finished
        // assembly.
        var assembly = FixtureScripts.Compile("class Cow : Building { void Moo() => OnLoad(); } class Milk : IDisposable { public void Dispose() { } }");
        using var module = ModuleDefinition.ReadModule(new MemoryStream(assembly));
        // Gathers the three kinds of name that the rows change: a referenced type (Building), a
        // member called in the first method of Cow (OnLoad) and a method defined in Milk
        // (Dispose).
        MemberReference[] named =
        [
            .. module.GetTypeReferences(),
            .. module.GetType("Cow").Methods[0].Body.Instructions.Select(static step => step.Operand).OfType<MemberReference>(),
            .. module.GetType("Milk").Methods,
        ];
        // Single demands exactly one match, so the source may mention each name only once among
        // those gathered. With Dispose renamed, Milk no longer implements IDisposable, and the
        // expected words come from the runtime's own type load error.
        named.Single(member => member.Name == renamed).Name += "OfTomorrow";
        using var image = new MemoryStream();
        module.Write(image);
        // The domain gets the edited image; the bytes in assembly are still the unchanged ones.
        using var domain = FixtureScripts.Prepare(image.ToArray());

        // A rule and a failed type load both have to arrive as the same exception, so that callers
        // need to catch only one.
        Assert.Contains(reason, Assert.Throws<ScriptsRefusedException>(domain.RegisterBindings).Message);
    }
}
