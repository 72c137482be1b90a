using Stage;

namespace BrixGame;

/// <summary>Tints the corners of a graphic with two colours, which blend over some of its equal segments. The pivot is in the middle.</summary>
public class GradientSegment : MeshEffect
{
    /// <summary>Units by which the segments together are shorter than the graphic.</summary>
    private const float Inset = 5;

    public Color fromColor = Color.White, toColor = Color.Black;

    public GradientType gradientType;

    /// <summary>With less than one the graphic stays as it is.</summary>
    public float segmentCount;

    /// <summary>The first and the last segment of the blend, counted from 1 at the top or at the right.</summary>
    public float fromStartsegment = 1, toEndsegment;

    private RectTransform? cahceRectTransform;
    private float limitDistance;

    public override void Modify(MeshBuilder mesh)
    {
        if (!IsActive || segmentCount < 1)
            return;
        var axis = gradientType == GradientType.Top2Bottom ? Axis.Vertical : Axis.Horizontal;
        if (cahceRectTransform is null)
        {
            cahceRectTransform = SceneObject.UseRect();
            limitDistance = cahceRectTransform.Size[axis] - Inset;
        }

        var segment = limitDistance / segmentCount;
        var low = segment * (segmentCount - toEndsegment) - limitDistance / 2;
        var high = limitDistance / 2 - segment * (fromStartsegment - 1);
        var span = segment * (Math.Abs(toEndsegment - fromStartsegment) + 1);
        var (from, to) = ((Color32)fromColor, (Color32)toColor);
        foreach (ref var corner in mesh.Vertices)
        {
            var place = corner.Position[axis];
            var share = place < low ? 0 : place > high || span <= 0 ? 1 : Math.Min(1, (place - low) / span);
            var own = corner.Color;
            corner.Color = new Color32(
                Blend(own.R, to.R, from.R, share),
                Blend(own.G, to.G, from.G, share),
                Blend(own.B, to.B, from.B, share),
                Blend(own.A, to.A, from.A, share));
        }
    }

    private static byte Blend(byte own, byte first, byte second, float share) => (byte)float.Lerp(own * first / 255, own * second / 255, share);
}
