/*
 * Starts, stops, pauses and times the acts of an actor, which are held among its components and
 * not in a list here. PlayAct gets an act from TakeAct, writes its settings and only then plays or
 * loads it. The other methods query the components anew and pick acts by name or state.
 */
using BrixEngine.Implement;

namespace BrixEngine;

// The acts that the actor plays, each a component of it.
public sealed partial class BrixActorEntity
{
    private BrixEntityAct[] Acts => GetComponents<BrixEntityAct>();

    public IBrixEntityAct PlayAct(
        string name, ActType mask = 0, float speed = 1, bool immediatelyRun = false, bool isNotCheckPreLoad = false,
        float fadeLenth = -10, bool returnToStand = true)
    {
        var act = TakeAct(name);
        (act.TypeFilters, act.ActSpeed) = (mask, speed);
        (act.ImmediatelyRun, act.IsNotCheckPreLoad, act.ForceLowQuality) = (immediatelyRun, isNotCheckPreLoad, false);
        (act.FadeToLenth, act.BackToStand) = (fadeLenth, returnToStand);
        // An act that already bears the name is played directly; any other gets the name first and
        // is then loaded.
        if (act.ActName == name)
        {
            act.play();
            return act;
        }

        act.ActName = name;
        act.LoadAndPlay();
        return act;
    }

    public void StopAct(string name)
    {
        foreach (var act in Acts.Where(act => act.ActName == name))
            act.Stop();
    }

    public void StopAct(HashSet<string>? exclude = null)
    {
        // With a null set the test yields null, which is not true, so all acts stop.
        foreach (var act in Acts.Where(act => exclude?.Contains(act.ActName) != true))
            act.Stop();
    }

    public void PauseAct()
    {
        foreach (var act in Acts)
            act.Pause();
    }

    public void RestartAct()
    {
        foreach (var act in Acts.Where(act => !act.LifeOver))
            act.Restart();
    }

    /// <summary>
    /// Takes the first act of that name: a length of 5 with 2 played gives 3, and an overrun gives
    /// 0.
    /// </summary>
    public float GetActLifeTime(string name) =>
        Array.Find(Acts, act => act.ActName == name) is { } act ? MathF.Max(act.LiftTime - act.LocalTime, 0) : 0;

    private BrixEntityAct TakeAct(string name)
    {
        // In the editor a disabled first act is used again, so no further component is added.
        if (BrixRootCore.IsEditor && GetComponent<BrixEntityAct>() is { Enable: false } idle)
            return idle;

        var act = BrixEntityAct.GetActInstance(name);
        AddComponent(act);
        return act;
    }
}
