/*
 * Runs one timed change of an effect's value: SetParameter starts it, each OnUpdate adds the
 * frame's time and hands the blended value to the action, and the end sets isEnd.
 */
using Stage;

namespace BrixGame;

public sealed partial class EffectCameraMod
{
    /// <summary>Moves one value of one effect evenly, and may close the effect at the end.</summary>
    public sealed class EffectUpdateClass
    {
        private float runTime, totalTime, fromValue, toValue;
        private Behaviour? behaviour;
        private Action<Behaviour, float>? UpdateAction;

        /// <summary>Whether nothing moves.</summary>
        public bool isEnd { get; private set; } = true;

        public EffectType EndCloseType { get; private set; }

        /// <summary>Begins. Until the first update the value is 0.</summary>
        public void SetParameter(Action<Behaviour, float> action, Behaviour behaviour, float totalTime, float fromValue, float toValue)
        {
            (UpdateAction, this.behaviour, this.totalTime, this.fromValue, this.toValue) = (action, behaviour, totalTime, fromValue, toValue);
            (runTime, isEnd, EndCloseType) = (0, false, EffectType.EffectType_None);
            action(behaviour, 0);
        }

        /// <summary>
        /// Call it after SetParameter, which resets the type to none.
        /// </summary>
        public void SetEndCloseType(EffectType type) => EndCloseType = type;

        public void OnUpdate()
        {
            runTime += Time.Delta;
            // A total of 0 or less jumps to the end value without dividing. Going from 1 to 0 in 2
            // seconds, 0.5 seconds give a share of 0.25 and a value of 0.75.
            var share = totalTime > 0 ? Math.Min(runTime / totalTime, 1) : 1;
            UpdateAction?.Invoke(behaviour!, fromValue * (1 - share) + share * toValue);
            if (runTime <= totalTime)
                return;

            isEnd = true;
            if (EndCloseType != EffectType.EffectType_None)
                GetInstance().CloseEffect(EndCloseType);
        }
    }
}
