namespace Stonewake.Game.Core;

public static class MathUtils
{
    public static Tween GetTween(float startValue, float endValue, float duration, bool loop, IEaseFunction.eType ease) =>
        new(startValue, endValue, duration, loop, ease);

    /// <summary>One value on its way, moved on by its owner in every frame.</summary>
    public sealed class Tween(float startValue, float endValue, float duration, bool loop, IEaseFunction.eType ease)
    {
        private readonly float start = startValue;
        private float currentTime;
        private float currentValue = startValue;

        public bool IsFinished() => !loop && currentTime >= duration;
        public float Get() => currentValue;

        public void Update()
        {
            if (currentTime < duration)
            {
                currentTime = Math.Min(currentTime + World.Current.Clock.GameDelta, duration);
                var share = IEaseFunction.getValue(ease, currentTime, duration);
                currentValue = share * endValue + (1 - share) * start;
            }
            else if (loop) (currentTime, currentValue) = (0, start);
        }
    }
}
