using BrixGame.ScriptHost;
using BrixGame;

namespace Utils;

/// <summary>The game's modules: ticked in the order in which they were added, for the life of the application.</summary>
/// <remarks>A module that fails is logged, and the others still get their turn.</remarks>
[ForScripts]
public sealed class ModuleMgr : AbstractModule
{
    private static ModuleMgr? inst;

    private readonly List<IModule> mods = [];
    private readonly List<IModule> _adding = [];
    private readonly List<IModule> _deling = [];
    private bool _isUpdating;

    private ModuleMgr()
    {
    }

    public static ModuleMgr Inst => inst ??= new ModuleMgr();

    public IReadOnlyList<IModule> AllMods => mods;

    /// <summary>Adds a module. One that is added during a tick joins after it.</summary>
    public void AddModule(IModule mod) => (_isUpdating ? _adding : mods).Add(mod);

    /// <summary>Removes a module and disposes it. One that is removed during a tick leaves after it and is not disposed.</summary>
    public void RemoveModule(IModule mod)
    {
        if (_isUpdating)
            _deling.Add(mod);
        else if (mods.Remove(mod))
            mod.Dispose();
    }

    public override void Start() => ForEach("start", static mod => mod.Start());

    public override void Update() => Tick("update", static mod => mod.Update());

    public override void LateUpdate() => Tick("late update", static mod => mod.LateUpdate());

    public override void Dispose()
    {
        ForEach("dispose", static mod => mod.Dispose());
        mods.Clear();
    }

    private void Tick(string pass, Action<IModule> tick)
    {
        _isUpdating = true;
        for (var i = 0; i < mods.Count; i++)
        {
            try
            {
                if (mods[i].Enable)
                    tick(mods[i]);
            }
            catch (Exception e)
            {
                Report(mods[i], pass, e);
            }
        }

        _isUpdating = false;
        ApplyChanges();
    }

    private void ApplyChanges()
    {
        mods.AddRange(_adding);
        _adding.Clear();

        foreach (var mod in _deling)
            mods.Remove(mod);

        _deling.Clear();
    }

    private void ForEach(string pass, Action<IModule> call)
    {
        for (var i = 0; i < mods.Count; i++)
        {
            try
            {
                call(mods[i]);
            }
            catch (Exception e)
            {
                Report(mods[i], pass, e);
            }
        }
    }

    private static void Report(IModule mod, string pass, Exception e) =>
        D.error("Module {0} failed to {1}: {2}", ScriptNames.OfClass(mod), pass, e);
}
