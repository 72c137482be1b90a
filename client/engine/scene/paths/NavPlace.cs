using System.Numerics;

namespace BrixEngine.Implement;

/// <summary>A point on a navigation mesh, with the triangle that it lies in.</summary>
internal readonly record struct NavPlace(int Triangle, Vector3 Point);
