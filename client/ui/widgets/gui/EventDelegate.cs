using System.Reflection;
using Stage;

namespace BrixGame;

/// <summary>One callback in a list: a plain one, or a method named on a behaviour, with the values of its parameters.</summary>
[ForScripts]
public class EventDelegate
{
    public delegate void Callback();

    /// <summary>The value that a named method gets.</summary>
    public class Parameter
    {
        public object? value;
    }

    private static readonly int s_Hash = nameof(EventDelegate).GetHashCode();

    private Behaviour? mTarget;
    private string? mMethodName;
    private Parameter[]? mParameters;

    /// <summary>Whether the callback leaves its list after it has run once.</summary>
    public bool oneShot;

    private Callback? mCachedCallback;
    private MethodInfo? mMethod;
    private object?[]? mArgs;

    public EventDelegate()
    {
    }

    public EventDelegate(Callback? call) => Set(call);

    public EventDelegate(Behaviour target, string methodName) => (mTarget, mMethodName) = (target, methodName);

    /// <summary>One for each parameter of a named method, known from its first call on.</summary>
    public Parameter[]? parameters => mParameters;

    private bool IsValid => mCachedCallback is not null || (mTarget is not null && !string.IsNullOrEmpty(mMethodName));

    /// <summary>Adds a callback unless the list has it, and returns its holder.</summary>
    public static EventDelegate? Add(List<EventDelegate>? list, Callback call, bool oneShot = false) => Add(list, new EventDelegate(call), oneShot);

    /// <summary>Adds what another holder calls.</summary>
    public static EventDelegate? Add(List<EventDelegate>? list, EventDelegate call, bool oneShot)
    {
        if (list is null)
        {
            Log.Warn("Attempting to add a callback to a list that's null");
            return null;
        }

        foreach (var held in list)
        {
            if (held.Equals(call))
                return held;
        }

        call.oneShot = oneShot;
        list.Add(call);
        return call;
    }

    /// <summary>Makes the callback the only one in the list.</summary>
    public static EventDelegate? Set(List<EventDelegate>? list, Callback call)
    {
        if (list is null)
            return null;
        var holder = new EventDelegate(call);
        Set(list, holder);
        return holder;
    }

    public static void Set(List<EventDelegate>? list, EventDelegate holder)
    {
        list?.Clear();
        list?.Add(holder);
    }

    public static bool Remove(List<EventDelegate>? list, Callback call) => RemoveEqual(list, call);

    public static bool Remove(List<EventDelegate>? list, EventDelegate holder) => RemoveEqual(list, holder);

    /// <summary>Runs the callbacks in order; they may change the list. One that fails is logged, and the others still run.</summary>
    public static void Execute(List<EventDelegate>? list)
    {
        for (var i = 0; i < list?.Count;)
        {
            var holder = list[i];
            try
            {
                holder.Execute();
            }
            catch (Exception e)
            {
                Log.Error($"A callback failed: {e}");
            }

            if (i >= list.Count)
                break;
            if (list[i] != holder)
                continue;
            if (holder.oneShot)
                list.RemoveAt(i);
            else
                i++;
        }
    }

    /// <summary>Runs the callback; false when there is none.</summary>
    public bool Execute()
    {
        if (mCachedCallback is null && mMethod is null)
            Resolve();
        if (mCachedCallback is not null)
        {
            mCachedCallback();
            return true;
        }

        if (mMethod is null)
            return false;
        Invoke(mMethod);
        return true;
    }

    public override bool Equals(object? obj) => obj switch
    {
        null => !IsValid,
        Callback call => call == mCachedCallback || (call.Target is Behaviour target && target == mTarget && call.Method.Name == mMethodName),
        // Plain callbacks have neither target nor name: what tells them apart is the callback itself.
        EventDelegate other => mTarget == other.mTarget && mMethodName == other.mMethodName && (mTarget is not null || mCachedCallback == other.mCachedCallback),
        _ => false,
    };

    public override int GetHashCode() => s_Hash;

    private static bool RemoveEqual(List<EventDelegate>? list, object wanted)
    {
        var at = list?.FindIndex(held => held.Equals(wanted)) ?? -1;
        if (at < 0)
            return false;
        list!.RemoveAt(at);
        return true;
    }

    private void Set(Callback? call)
    {
        mCachedCallback = call;
        if (call?.Target is Behaviour target)
            (mTarget, mMethodName) = (target, call.Method.Name);
    }

    /// <summary>Looks the named method up on its target.</summary>
    private void Resolve()
    {
        if (mTarget is null || string.IsNullOrEmpty(mMethodName))
            return;
        var type = mTarget.GetType();
        var method = type.GetMethod(mMethodName, BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic);
        if (method is null)
        {
            Log.Error($"Could not find method '{mMethodName}' on {type}");
            return;
        }

        if (method.ReturnType != typeof(void))
        {
            Log.Error($"{type}.{mMethodName} must have a 'void' return type.");
            return;
        }

        var wanted = method.GetParameters();
        if (wanted.Length == 0)
        {
            mCachedCallback = method.CreateDelegate<Callback>(mTarget);
            return;
        }

        mMethod = method;
        if (mParameters?.Length != wanted.Length)
            mParameters = [.. wanted.Select(static _ => new Parameter())];
        mArgs = new object?[wanted.Length];
    }

    private void Invoke(MethodInfo method)
    {
        for (var i = 0; i < mArgs!.Length; i++)
            mArgs[i] = mParameters![i].value;
        try
        {
            method.Invoke(mTarget, mArgs);
        }
        catch (Exception e) when (e is ArgumentException or TargetException or TargetParameterCountException)
        {
            Log.Error($"Error calling {mTarget!.GetType()}.{method.Name}: {e.Message}\n  Expected: {TypesOf(method.GetParameters().Select(static p => p.ParameterType))}\n  Received: {TypesOf(mArgs.Select(static a => a?.GetType()))}");
        }

        Array.Clear(mArgs);
    }

    private static string TypesOf(IEnumerable<Type?> types)
    {
        var names = string.Join(", ", types.Select(static t => t?.ToString() ?? "null"));
        return names.Length == 0 ? "no arguments" : names;
    }
}
