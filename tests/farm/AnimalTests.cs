using BrixGame;
using Stage;

namespace Tests.FarmWorld;

[Collection("stage")]
public sealed class AnimalTests : BuildingFixture
{
    public AnimalTests() => Resources.Add("animal-hen", Template.Parse("""{ "SpriteRenderer": {} }""", "animal-hen"));

    [Fact]
    public void An_animal_that_was_chosen_before_it_came_shines_and_leaves_its_figure_as_it_was()
    {
        var hen = new Animal();
        hen.ChangeToSelectMaterial();
        hen.SetAnimalRes("animal-hen");
        Frames(2);
        var renderer = hen.GetComponent<SpriteRenderer>()!;
        Assert.Equal("Unlit/HighlightAnimal_ShowFront", renderer.SharedMaterial!.Name);

        hen.RevertToNormalMaterial();
        var own = renderer.SharedMaterial;
        Assert.NotEqual("Unlit/HighlightAnimal_ShowFront", own?.Name);

        hen.ChangeToSelectMaterial();
        hen.Dispose();
        Assert.Equal(own, renderer.SharedMaterial);
    }

    [Fact]
    public void A_touch_on_its_figure_leads_to_the_animal()
    {
        var hen = new Animal { ColliderSize = new(0.4f, 0.3f, 1), ColliderCenter = new(0, 0.15f, 0), AnimalName = "animal-hen" };
        Frames(2);
        Assert.Equal(hen, Animal.GetAnimalByObject(hen.DisplayObj));
        Assert.Equal(new(0.4f, 0.3f, 1), hen.GetComponent<BoxCollider>()!.Size);
        Assert.Null(Animal.GetAnimalByObject(new SceneObject("stone")));
        hen.Dispose();
    }
}
