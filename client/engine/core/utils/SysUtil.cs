using System.Diagnostics;
using System.Numerics;
using System.Security.Cryptography;
using System.Text;
using Stage;

namespace BrixEngine.Implement;

/// <summary>Small services without a home of their own: assertions, time units, text clean-up, tolerant comparison, rays and planes.</summary>
public abstract class SysUtil
{
    private const float Tolerance = 0.00001f;
    private const int TicksPerMillisecond = 10000;

    /// <summary>Gates assertions, debug breaks and debug lines.</summary>
    public static bool isDebug = true;

    public static void Assert(bool val, string msg)
    {
        if (!isDebug || val)
            return;

        Log.Info("assert failed:\n" + msg);
        DebugBreak();
    }

    public static void DebugBreak()
    {
        if (isDebug && Debugger.IsAttached)
            Debugger.Break();
    }

    /// <summary>Shows the edges of a box of that size at a position, for one frame.</summary>
    public static void DrawDebugDimension(Vector3 size, MathUtil.BoundOriginType origin, Vector3 position, Color color) =>
        DrawDebugBounds(MathUtil.DimensionToBound(size, origin), Matrix4x4.CreateTranslation(position), color);

    /// <summary>Shows the edges of a box, moved by the matrix, for one frame.</summary>
    public static void DrawDebugBounds(Bounds bounds, Matrix4x4 place, Color color)
    {
        if (!isDebug)
            return;

        // A bit for each axis says on which side a corner lies; an edge joins two corners that differ in one bit.
        for (var corner = 0; corner < 8; corner++)
        {
            for (var axis = 1; axis < 8; axis <<= 1)
            {
                if ((corner & axis) == 0)
                    DebugLine.Draw(Corner(bounds, place, corner), Corner(bounds, place, corner | axis), color);
            }
        }
    }

    /// <summary>A new random identifier: 32 lower-case hexadecimal digits.</summary>
    public static string CreateGUID() => Guid.NewGuid().ToString("N");

    public static int MilliSecToFps(long time) => 1000 / (int)time;

    public static long FpsToMilliSec(int fps) => 1000 / fps;

    public static long TickToMilliSec(long tick) => tick / TicksPerMillisecond;

    public static long MilliSecToTick(long time) => time * TicksPerMillisecond;

    public static float MilliSecToSec(long ms) => ms / 1000f;

    public static long SecToMilliSec(float s) => (long)(s * 1000);

    public static string GetAddr(string ip, int port) => $"{ip}:{port}";

    /// <summary>The MD5 of the text's ASCII bytes as 32 lower-case hexadecimal digits.</summary>
    public static string GetMD5Str(string str) => Convert.ToHexStringLower(MD5.HashData(Encoding.ASCII.GetBytes(str)));

    /// <summary>The MD5 of what is left of the stream.</summary>
    public static string GetMD5Str(Stream stream) => Convert.ToHexStringLower(MD5.HashData(stream));

    public static int TransKeyToKeyCode(int key) => key;

    public static int TransKeyCodeToKey(int keyCode) => keyCode;

    /// <summary>The text in lower case and trimmed, with "_" for every tab, blank and "-".</summary>
    public static string GetPureStr(string txt) =>
        txt.ToLowerInvariant().Trim().Replace('\t', '_').Replace(' ', '_').Replace('-', '_');

    public static bool StrPureEqual(string a, string b) => GetPureStr(a) == GetPureStr(b);

    public static bool DetectEnterKeyInStr(string? str) => str is not null && str.EndsWith('\n');

    /// <summary>The text without the line ends behind it.</summary>
    public static string? RmEnterKeyInStr(string? str) => str?.TrimEnd('\n', '\r');

    public static bool IsEqual(float a, float b) => MathF.Abs(a - b) < Tolerance;

    public static bool IsEqual(Vector3 a, Vector3 b) => IsEqualXZ(a, b) && IsEqual(a.Y, b.Y);

    public static bool IsEqualXZ(Vector3 a, Vector3 b) => IsEqual(a.X, b.X) && IsEqual(a.Z, b.Z);

    /// <summary>Makes an empty scene object that survives the change of scenes.</summary>
    public static SceneObject CreateEmptySceneObj(string name)
    {
        var sceneObject = new SceneObject(name);
        sceneObject.KeepAcrossScenes();
        return sceneObject;
    }

    public static bool RaycastPlane(Vector3 origin, Vector3 direction, Plane plane, out Vector3 position) =>
        RaycastPlane(new Ray(origin, Vector3.Normalize(direction)), plane, out position);

    /// <summary>Where the ray meets the plane. A plane behind the origin, or along the ray, is not met.</summary>
    public static bool RaycastPlane(Ray ray, Plane plane, out Vector3 position)
    {
        position = Vector3.Zero;
        var approach = Vector3.Dot(ray.Direction, plane.Normal);
        if (MathUtil.FloatEqual(approach, 0))
            return false;

        var distance = -Plane.DotCoordinate(plane, ray.Origin) / approach;
        if (distance <= 0)
            return false;

        position = ray.At(distance);
        return true;
    }

    /// <summary>The direction to the target along the ground; zero when it is right above or below.</summary>
    public static Vector3 MakeOrientation(Vector3 target, Vector3 from)
    {
        var direction = (target - from) with { Y = 0 };
        var length = direction.Length();
        return length > Tolerance ? direction / length : Vector3.Zero;
    }

    private static Vector3 Corner(Bounds bounds, Matrix4x4 place, int sides)
    {
        var side = new Vector3(sides & 1, sides >> 1 & 1, sides >> 2);
        return Vector3.Transform(bounds.Min + side * bounds.Size, place);
    }
}
