using System.Globalization;

namespace BrixEngine.Implement;

/// <summary>Answers heights from a text of samples one unit apart, for a level that does without rays.</summary>
public sealed class ClientHeightMap : BrixSceneComponent
{
    private float _offX;
    private float _offY;
    private int _mapW;
    private string[] _sceneH = [];

    /// <summary>The number of rows, as the text gives it.</summary>
    public int _mapH { get; private set; }

    /// <param name="content">Four lines of numbers between commas: where the first sample lies, a line that is not read, samples in a row and rows, the samples.</param>
    /// <exception cref="FormatException">The text is not of that form; what was read before stays.</exception>
    public void ReadData(string content)
    {
        var lines = Array.ConvertAll(content.Split('\n', StringSplitOptions.RemoveEmptyEntries), static line => line.Split(','));
        if (lines is not [[var x, _, var z, ..], _, [var width, var rows, ..], var samples, ..])
            throw new FormatException("a height map has four lines: its place, one more, its size and its samples");

        (_offX, _offY, _mapW, _mapH, _sceneH) = (Number(x), Number(z), (int)Number(width), (int)Number(rows), samples);
    }

    /// <summary>The nearest sample; 0 before the first and behind the last.</summary>
    public float GetHeight(float x, float z)
    {
        var (i, j) = ((int)MathF.Round(x - _offX), (int)MathF.Round(z - _offY));
        var index = i + (long)j * _mapW;
        return i < 0 || j < 0 || index >= _sceneH.Length ? 0 : Number(_sceneH[index]);
    }

    public void Clear() => _sceneH = [];

    private static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);
}
