/*
 * Checks the farm's animals, and the cache that hands out display objects, in the scene set up by
 * BuildingFixture. A figure may arrive some frames after it is asked for, so a test names a
 * resource, runs two frames and only then looks at the renderer or collider. The highlight is
 * judged by comparing shared materials before and after a choice, also on a figure that the animal
 * has already given up. The last two tests call the cache directly and count what it gives out.
 */
using BrixGame;
using Stage;

namespace Tests.FarmWorld;

/// <summary>
/// The shared collection name keeps xUnit from running these classes side by side, which matters
/// because they change the same static state.
/// </summary>
[Collection("stage")]
public sealed class AnimalTests : BuildingFixture
{
    public AnimalTests() => Resources.Add("animal-hen", Template.Parse("""{ "SpriteRenderer": {} }""", "animal-hen"));

    [Fact]
    public void An_animal_that_was_chosen_before_it_came_shines_and_leaves_its_figure_as_it_was()
    {
        var hen = new Animal();
        // No figure exists yet, so the animal has to remember the choice and apply it once the
        // figure has come.
        hen.ChangeToSelectMaterial();
        hen.SetAnimalRes("animal-hen");
        Frames(2);
        var renderer = hen.GetComponent<SpriteRenderer>()!;
        Assert.Equal("Unlit/HighlightAnimal_ShowFront", renderer.SharedMaterial!.Name);

        hen.RevertToNormalMaterial();
        var own = renderer.SharedMaterial;
        Assert.NotEqual("Unlit/HighlightAnimal_ShowFront", own?.Name);

        // Disposed while highlighted: the figure must get its own material back, or it would still
        // shine for whoever uses it next.
        hen.ChangeToSelectMaterial();
        hen.Dispose();
        Assert.Equal(own, renderer.SharedMaterial);
    }

    [Fact]
    public void A_chosen_animal_takes_its_look_along_to_another_figure()
    {
        Resources.Add("animal-cow", Template.Parse("""{ "SpriteRenderer": {} }""", "animal-cow"));
        var pet = new Animal { AnimalName = "animal-hen" };
        Frames(2);
        var first = pet.GetComponent<SpriteRenderer>()!;
        var own = first.SharedMaterial;
        pet.ChangeToSelectMaterial();

        pet.SetAnimalRes("animal-cow");
        Frames(2);

        Assert.Equal((own, "Unlit/HighlightAnimal_ShowFront"), (first.SharedMaterial, pet.GetComponent<SpriteRenderer>()!.SharedMaterial!.Name));
        pet.Dispose();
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

    [Fact]
    public void A_carried_animal_follows_the_finger_and_shows_where_it_may_not_live()
    {
        var hen = new Animal { AnimalName = "animal-hen" };
        Frames(2);
        var renderer = hen.GetComponent<SpriteRenderer>()!;

        hen.UIScreenDrag(new(100, 200));
        var shown = Map.WorldToScreen(hen.Position);
        Assert.Equal((100, 200), (MathF.Round(shown.X), MathF.Round(shown.Y)));

        var before = hen.Position;
        // The drag vector is subtracted from the position: (-0.5, 0.25) moves the animal by (0.5,
        // -0.25).
        hen.OnLongTapDrag(new(-0.5f, 0.25f, 0));
        Assert.Equal(before + new System.Numerics.Vector3(0.5f, -0.25f, 0), hen.Position);

        hen.CannotPlaceEffect();
        Assert.NotEqual(Color.White, renderer.Material!.Color);
        hen.CanPlaceStateEffect();
        Assert.Equal(Color.White, renderer.Material!.Color);
        hen.Dispose();
    }

    [Fact]
    public void Each_who_waits_for_a_figure_gets_his_own_and_what_nobody_wants_goes_back()
    {
        Resources.Delay = static () => 2;
        List<SceneObject?> got = [];
        Action<SceneObject?> forgotten = _ => Assert.Fail("it was taken back");
        DisplayObjCacheMgr.Instance.LoadAsset("animal-hen", got.Add);
        DisplayObjCacheMgr.Instance.LoadAsset("animal-hen", forgotten);
        DisplayObjCacheMgr.Instance.LoadAsset("animal-hen", got.Add);
        // Withdrawing one callback cancels one request only: of three for the same name two
        // remain, and two objects stay in use.
        DisplayObjCacheMgr.Instance.RemoveCallback("animal-hen", forgotten);
        Frames(5);

        Assert.Equal((2, 2), (got.Distinct().Count(), Resources.InUseOf("animal-hen")));
    }

    /// <summary>
    /// The stock grows by its own size, but by no more than four: 3 + 3 = 6, while 6 + 4 = 10. A
    /// name without any stock cannot grow and gives false.
    /// </summary>
    [Theory]
    [InlineData(3, 6)]
    [InlineData(6, 10)]
    public void A_stock_of_figures_is_doubled_by_four_at_most(int stock, int afterwards)
    {
        var cache = DisplayObjCacheMgr.Instance;
        var name = $"hen-{stock}";
        Assert.False(cache.ExpandCachedResSize(name));
        for (var i = 0; i < stock; i++)
            cache.FreeRes(name, new SceneObject(name));

        Assert.True(cache.ExpandCachedResSize(name));

        for (var i = 0; i < afterwards; i++)
            cache.GetAsset(name)!.SetActive(true);
        // One request beyond the expected stock gives null, which proves that the count is exact
        // and not just large enough.
        Assert.Null(cache.GetAsset(name));
    }
}
