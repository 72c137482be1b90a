/*
 * Runs the benchmarks of this assembly that the command line arguments select.
 */
using BenchmarkDotNet.Running;
using Bench;

BenchmarkSwitcher.FromAssembly(typeof(TemplateBench).Assembly).Run(args);
