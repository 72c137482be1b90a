/*
 * Times Layout.Update on the LongList screen, first with nothing changed, then after a scroll, a
 * new text or a new row height. The changing benchmarks count step up, so each call sets a value
 * other than the one before and the layout has real work to do.
 */
using System.Numerics;
using BenchmarkDotNet.Attributes;
using Stage;

namespace Bench.Stage;

/// <summary>What one frame's work on a screen with 5,000 rows costs.</summary>
[MemoryDiagnoser]
public class LayoutBench
{
    private LongList list = null!;
    private RectTransform row = null!;
    private Text text = null!;
    private int step;

    [GlobalSetup]
    public void Setup()
    {
        list = new LongList();
        row = (RectTransform)list.Content.Child(20);
        text = row.Child(0).SceneObject.Get<Text>()!;
    }

    [Benchmark(Baseline = true)]
    public void Nothing_has_changed() => Layout.Update();

    [Benchmark]
    public void The_list_is_scrolled()
    {
        // Goes from 0 to 6,993 units, then starts again at 0.
        list.Content.AnchoredPosition = new Vector2(0, step++ % 1000 * 7);
        Layout.Update();
    }

    [Benchmark]
    public void A_text_has_changed()
    {
        text.Content = step++ % 2 == 0 ? "Sack of wheat" : "Sack of corn";
        Layout.Update();
    }

    [Benchmark]
    public void A_row_has_grown()
    {
        row.SizeDelta = new Vector2(600, 60 + step++ % 2);
        Layout.Update();
    }
}
