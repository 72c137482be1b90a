/*
 * Wraps a script's iterator in an object that the client can step like any other IEnumerator.
 * CreateHostInstance makes the Adaptor around a script object; its members look up the script's
 * method through the domain when first used, keep it, and run it on that instance. The adaptor
 * stands for interfaces and not for a class, so BaseHostType is null and BaseHostTypes names them.
 */
using System.Collections;
using System.Reflection;
using BrixGame.ScriptHost;

namespace BrixGame;

/// <summary>Lets the stage run the scripts' routines step by step.</summary>
public sealed class RoutineAdapter : CrossBindingAdaptor
{
    public override Type? BaseHostType => null;

    public override IReadOnlyList<Type> BaseHostTypes { get; } = [typeof(IEnumerator<object>), typeof(IEnumerator), typeof(IDisposable)];

    public override Type AdaptorType => typeof(Adaptor);

    public override IScriptProxy CreateHostInstance(ScriptDomain domain, ScriptObject instance) => new Adaptor(domain, instance);

    /// <summary>It has no base to fall back on: what the script lacks is not done.</summary>
    public sealed class Adaptor : IEnumerator<object?>, IScriptProxy
    {
        private readonly ScriptDomain? domain;
        private readonly ScriptObject? instance;
        private MethodInvoker? mCurrent, mMoveNext, mReset, mDispose;
        /// <summary>
        /// A flag beside each method tells "not looked for yet" from "looked for and not there",
        /// since the method is null in both cases.
        /// </summary>
        private bool mCurrentGot, mMoveNextGot, mResetGot, mDisposeGot;

        public Adaptor()
        {
        }

        public Adaptor(ScriptDomain domain, ScriptObject instance) => (this.domain, this.instance) = (domain, instance);

        public ScriptObject ScriptInstance => instance!;

        /// <summary>
        /// Compilers give iterators this getter under the interface's full name, so that name is
        /// tried when the plain one is missing.
        /// </summary>
        public object? Current => Invoke(Find(ref mCurrent, ref mCurrentGot, "get_Current", "System.Collections.IEnumerator.get_Current"));

        /// <summary>
        /// A routine without MoveNext answers false and so ends at its first step.
        /// </summary>
        public bool MoveNext() => Find(ref mMoveNext, ref mMoveNextGot, "MoveNext") is { } step && (bool)Invoke(step)!;

        public void Reset() => Invoke(Find(ref mReset, ref mResetGot, "Reset"));

        public void Dispose() => Invoke(Find(ref mDispose, ref mDisposeGot, "Dispose", "System.IDisposable.Dispose"));

        public override string? ToString() => instance?.ToString() ?? base.ToString();

        /// <summary>The script method of the first of these names that the routine has. Looked up once.</summary>
        private MethodInvoker? Find(ref MethodInvoker? method, ref bool isGot, params ReadOnlySpan<string> names)
        {
            // Without an instance nothing is looked up, the method stays null, and Invoke then
            // does nothing.
            if (isGot || instance is null)
                return method;

            isGot = true;
            foreach (var name in names)
                method ??= domain!.GetMethod(instance.GetType(), name, 0);
            return method;
        }

        private object? Invoke(MethodInvoker? method) => method is null ? null : domain!.Invoke(method, instance!);
    }
}
