/*
 * Dresses a portrait widget in the hero's template, lets it play acts and change its shader, and
 * checks what is left on the materials. The widget is made without a template; setting
 * TemplateName and running some frames brings its body, which Body then finds. What is asked of
 * the widget before that has to wait and be applied as the body comes.
 */
using BrixEngine;
using BrixGame;
using Stage;

namespace Tests.Acts;

/// <summary>An actor in a screen plays acts and changes its looks, and leaves nothing of that to the next one.</summary>
[Collection("stage")]
public sealed class AvatarActTests : ActFixture
{
    private readonly GameActorAvatar avatar;

    public AvatarActTests() => avatar = GameUIComponent.Make<GameActorAvatar>(new SceneObject("portrait", rect: true), null, null)!;

    private Renderer Body => avatar.getBindPoint("self")!.SceneObject.GetAllInChildren<Renderer>().First(static renderer => renderer.SharedMaterial);

    public override void Dispose()
    {
        avatar.Dispose();
        base.Dispose();
    }

    [Theory]
    [InlineData("plays on", "hello ", "goodbye ")]
    [InlineData("is stopped", "hello ")]
    [InlineData("is disposed", "hello ")]
    public void An_act_runs_until_it_is_stopped_or_its_widget_ends(string fate, params string[] heard)
    {
        var steps = string.Join(", ", Step("Event", "'EventName': 'hello'"), Step("Event", "'TriggerTime': 1, 'EventName': 'goodbye'"));
        AddText("greeting.act", $$"""{ "ListComponent": [{{steps}}] }""");
        avatar.TemplateName = Hero.Name;
        Run(0.2f);

        avatar.PlayACT("greeting.act");
        Run(0.5f);
        if (fate == "is stopped")
            avatar.StopACT();
        // The widget is disposed once more when the test ends, so a second Dispose must be
        // harmless.
        if (fate == "is disposed")
            avatar.Dispose();
        Run(1);

        Assert.Equal(heard, Events);
        Assert.Empty(Problems);
    }

    [Fact]
    public void Shader_and_tint_that_were_asked_for_early_are_applied_and_can_be_taken_back()
    {
        // The hero's own material is noted first: the tint must not reach it, and once the widget
        // is disposed the body must wear this same object again.
        var own = Hero.SceneObject!.GetAllInChildren<Renderer>().First(static renderer => renderer.SharedMaterial).SharedMaterial!;
        avatar.SetShader("UI/Default");
        avatar.SetShaderColor(255, 0, 0);
        avatar.TemplateName = Hero.Name;
        Run(0.2f);
        var body = Body;
        Assert.Equal(("UI/Default", new Color(1, 0, 0)), (body.SharedMaterial!.Shader.Name, body.SharedMaterial.Color));

        avatar.ToDefaultShader();
        Assert.Same(own.Shader, body.SharedMaterial.Shader);

        avatar.Dispose();
        Run(0.2f);
        Assert.Same(own, body.SharedMaterial);
        Assert.NotEqual(new Color(1, 0, 0), own.Color);
    }

    /// <summary>
    /// Single shows that a replacement swaps the material instead of adding one. The default info
    /// names no shader and leaves the replacement before it in place.
    /// </summary>
    [Fact]
    public void A_replacement_takes_the_place_of_the_one_before()
    {
        avatar.ReplaceShader(new MaterialEffectInfo { name = "flat", shaderName = "UI/Default" });
        avatar.TemplateName = Hero.Name;
        Run(0.2f);
        Assert.Equal("UI/Default", Assert.Single(Body.SharedMaterials)!.Shader.Name);

        avatar.ReplaceShader(new MaterialEffectInfo { name = "glowing", shaderName = "Particles/Additive" });
        avatar.ReplaceShader(default);

        Assert.Equal("Particles/Additive", Assert.Single(Body.SharedMaterials)!.Shader.Name);
    }
}
