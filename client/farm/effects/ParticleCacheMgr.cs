using System.Numerics;
using Stage;
using Utils;

namespace BrixGame;

/// <summary>Plays particle effects for a while. Those that have ended are kept for the next time.</summary>
/// <remarks>Tick it once a frame.</remarks>
[ForScripts]
public sealed class ParticleCacheMgr : Singleton<ParticleCacheMgr>
{
    private readonly Dictionary<string, Queue<FarmParticle>> CacheDic = [];
    private readonly List<FarmParticle> ActiveList = [];

    /// <summary>An effect that plays until its user hides it; none without a name.</summary>
    public FarmParticle? GetParticle(string name, Transform? parent = null)
    {
        if (string.IsNullOrEmpty(name))
            return null;

        var effect = TakeIdle(name) ?? new FarmParticle(name);
        if (parent)
            effect.SetParticleParent(parent);
        effect.RestInfo();
        return effect;
    }

    /// <summary>Plays an effect at a place of the farm for that many seconds.</summary>
    public void PlayParticle(string name, Vector3 position, float time)
    {
        if (GetParticle(name) is not { } effect)
            return;

        effect.Position = position;
        Count(effect, time);
    }

    /// <summary>Plays an effect that goes with something else.</summary>
    public void PlayParticle(string name, Transform parent, float time)
    {
        if (GetParticle(name, parent) is { } effect)
            Count(effect, time);
    }

    /// <summary>One frame.</summary>
    public void Update()
    {
        for (var i = 0; i < ActiveList.Count; i++)
        {
            var effect = ActiveList[i];
            effect.ActiveTime -= TimeUtil.DeltaTime;
            if (effect.ActiveTime >= 0)
                continue;

            ActiveList.RemoveAt(i--);
            Keep(effect);
        }
    }

    private void Count(FarmParticle effect, float time)
    {
        effect.ActiveTime = time;
        ActiveList.Add(effect);
    }

    private FarmParticle? TakeIdle(string name)
    {
        var idle = CacheDic.GetValueOrDefault(name);
        while (idle is { Count: > 0 })
        {
            // Some have gone with the scene in which they played.
            if (idle.Dequeue() is { DisplayObj.IsDestroyed: false } effect)
                return effect;
        }

        return null;
    }

    private void Keep(FarmParticle effect)
    {
        if (!effect.DisplayObj)
        {
            // It has not come in time: nobody wants to see it any more.
            effect.Dispose();
            return;
        }

        effect.DisActive();
        // What it went with may move on, or be gone, when it plays the next time.
        effect.SetParticleParent(null);
        if (!CacheDic.TryGetValue(effect.GetName(), out var idle))
            CacheDic[effect.GetName()] = idle = [];
        idle.Enqueue(effect);
    }
}
