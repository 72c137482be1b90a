namespace Stage;

/// <summary>What sliders and scrollbars ask of their direction.</summary>
internal static class SlideDirections
{
    extension(SlideDirection direction)
    {
        public int AlongAxis => direction is SlideDirection.LeftToRight or SlideDirection.RightToLeft ? Axis.Horizontal : Axis.Vertical;

        /// <summary>Whether the value grows against its axis.</summary>
        public bool IsReversed => direction is SlideDirection.RightToLeft or SlideDirection.TopToBottom;
    }
}
