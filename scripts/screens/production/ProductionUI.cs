/*
 * Runs the sheet of one workshop: its recipes, what the chosen one needs, and the queue of jobs.
 * OnShow takes the workshop, sets up the recipe cards and subscribes to the events that lead back
 * to Fill, which redraws cards, chosen recipe and queue. Between those events Update moves only
 * the clock of the running job, until that job is done and ShowQueue looks for the next. Making,
 * hurrying and widening change nothing here; they send a request, and the sheet follows when
 * Workshops.Changed or the depot's event calls Fill.
 */
using msg;
using Stage;

namespace BrixGame;

/// <summary>What a workshop can make, what that takes, and what it has in hand.</summary>
[UILogicHandler(Template)]
public sealed class ProductionUI : UILogicBase
{
    public const string Template = "UI-Production";

    /// <summary>The band of the screen above the sheet in which the workshop is seen, in canvas units.</summary>
    private const float HalfWidth = 160, Top = 1000, Bottom = 860;

    private GameLabel? title, name, time;
    private GameUIContainer? recipes, needs, queue;
    private GameImage? icon;
    private GameButton? make;
    private Workshop? workshop;
    private ConfManufacture? chosen;
    /// <summary>
    /// Index in Jobs of the job whose clock is running, or -1 when there is none and Update has
    /// nothing to do.
    /// </summary>
    private int current = -1;

    public static void Show(Workshop workshop) => Functions.UI.ShowUI(Template, workshop);

    public override void OnInit()
    {
        base.OnInit();
        AutoDestroy = false;
        NeedUpdateByFrame = true;
        title = Make<GameLabel>("Sheet:Title:Text");
        recipes = Make<GameUIContainer>("Sheet:Recipes");
        icon = Make<GameImage>("Sheet:Chosen:Icon");
        name = Make<GameLabel>("Sheet:Chosen:Name");
        time = Make<GameLabel>("Sheet:Chosen:Time:Text");
        needs = Make<GameUIContainer>("Sheet:Chosen:Needs");
        make = Make<GameButton>("Sheet:Chosen:MakeBtn");
        make?.AddClickCallBack(Begin);
        queue = Make<GameUIContainer>("Sheet:Queue");
        SetCloseBtnID("Sheet:CloseBtn");
    }

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        workshop = (Workshop)param!;
        // Each handler added here is taken off in OnHide. Without that pairing, the next opening
        // would add it again and it would run twice for one event.
        Events.Game.ClearOperationUI += Close;
        Events.Building.ClearAllBuilding += Close;
        Events.Depot.ItemCountChange += Recount;
        Workshops.Changed += Fill;
        title?.Text = workshop.Conf!.Name;
        Glance.At(workshop, HalfWidth, Top, Bottom);
        var own = ConfManufacture.array.FindAll(recipe => recipe.BuildSn == workshop.Conf!.sn);
        // The recipe picked last time stays chosen if this workshop makes it too, otherwise the
        // first one is taken. The workshop needs at least one recipe, or own[0] throws.
        chosen = own.Contains(chosen!) ? chosen : own[0];
        recipes?.EnsureSize<RecipeCard>(own.Count);
        for (var i = 0; i < own.Count; i++)
            recipes?.GetChild<RecipeCard>(i)?.Show(own[i], Choose);
        // Has to follow the loop, because Refresh on a card reads the recipe that Show has given
        // it.
        Fill();
    }

    public override void OnHide()
    {
        base.OnHide();
        Glance.Back();
        Events.Game.ClearOperationUI -= Close;
        Events.Building.ClearAllBuilding -= Close;
        Events.Depot.ItemCountChange -= Recount;
        Workshops.Changed -= Fill;
    }

    public override void Update()
    {
        base.Update();
        if (workshop is null || current < 0)
            return;

        // Once the job is done, or has left the list, the whole queue is drawn anew and current
        // moves on.
        if (current < workshop.Jobs.Count && !workshop.Jobs[current].IsDone)
            queue?.GetChild<QueueSlot>(current)?.Count(workshop.Jobs[current]);
        else
            ShowQueue();
    }

    private void Close() => CloseFrame();

    private void Recount(List<int> items) => Fill();

    private void Choose(ConfManufacture recipe)
    {
        chosen = recipe;
        Fill();
    }

    private void Fill()
    {
        // With no container the comparison with null is false, so the loop is skipped.
        for (var i = 0; i < recipes?.ChildCount; i++)
            recipes.GetChild<RecipeCard>(i)?.Refresh(chosen!);
        ShowChosen(chosen!);
        ShowQueue();
    }

    private void ShowChosen(ConfManufacture recipe)
    {
        var product = ConfItem.Get(recipe.CompoundSn)!;
        icon?.Sprite = product.Icon;
        name?.Text = recipe.CompoundNum > 1 ? $"{product.name} × {recipe.CompoundNum}" : product.name;
        time?.Text = Clock.Write((int)recipe.Time * 60);
        var isPossible = !RecipeCard.IsClosed(product);
        needs?.EnsureSize<CostItem>(recipe.RawSn.Length);
        for (var i = 0; i < recipe.RawSn.Length; i++)
        {
            needs?.GetChild<CostItem>(i)?.Show(recipe.RawSn[i], recipe.RawNum[i]);
            // The &= keeps an earlier false, so one missing ingredient or a closed product
            // decides, while the loop still goes on to show the other needs.
            isPossible &= GameUtil.GetItemCount(recipe.RawSn[i]) >= recipe.RawNum[i];
        }

        make?.SetGray(!isPossible || workshop!.Jobs.Count >= workshop.Places);
        // It can still be asked why.
        make?.Enable = true;
    }

    private void ShowQueue()
    {
        var (jobs, places) = (workshop!.Jobs, workshop.Places);
        current = jobs.Count;
        // Walks back from the end to just behind the last job that is done. With three jobs of
        // which the first is done, it goes from 3 to 1, and slot 1 gets the clock.
        while (current > 0 && !jobs[current - 1].IsDone)
            current--;
        // A price above zero adds one slot for sale behind the places: with 3 places there are 4
        // slots, and index 3 is the one for sale.
        queue?.EnsureSize<QueueSlot>(workshop.PlacePrice > 0 ? places + 1 : places);
        for (var i = 0; i < queue?.ChildCount; i++)
        {
            var slot = queue.GetChild<QueueSlot>(i)!;
            if (i < jobs.Count)
                slot.Show(jobs[i], i == current, workshop.TakeFirst, Hurry);
            else if (i < places)
                slot.ShowFree();
            else
                slot.ShowForSale(workshop.PlacePrice, Widen);
        }

        if (current == jobs.Count)
            current = -1;
    }

    private void Begin(SceneObject sender)
    {
        // Only a full queue is answered on the spot. A button that is gray for another reason
        // still sends the request.
        if (workshop!.Jobs.Count >= workshop.Places)
            Tips.Say("WorkshopBusy");
        else
            Server.Send(new CSManufacture { Id = workshop.ObjectId, Sn = chosen!.Sn });
    }

    private void Hurry() => Server.Send(new CSManufactureSpeed { Id = workshop!.ObjectId });

    private void Widen() => Server.Send(new CSManufactureDeblock { Id = workshop!.ObjectId });
}
