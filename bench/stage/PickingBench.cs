/*
 * Times Pointers.Pick at a point on a row and at one beside the list; Pick finds the list through
 * the stage, so Setup keeps no reference.
 */
using System.Numerics;
using BenchmarkDotNet.Attributes;
using Stage;

namespace Bench.Stage;

/// <summary>Which of 15,000 graphics a finger means.</summary>
[MemoryDiagnoser]
public class PickingBench
{
    [GlobalSetup]
    public void Setup() => _ = new LongList();

    [Benchmark]
    public bool On_a_row() => Pointers.Pick(new Vector2(216, 300), out _);

    [Benchmark]
    public bool Beside_the_list() => Pointers.Pick(new Vector2(3, 3), out _);
}
