using System.Numerics;

namespace BrixEngine.Implement;

/// <summary>Finds shortest paths: an A* search from bend to bend, each in sight of the last, so that the path is tight as it is found.</summary>
/// <remarks>A search from triangle to triangle has to guess lengths, and then passes trees on the wrong side.</remarks>
internal sealed class NavSearch(NavGround ground)
{
    private const int Start = -1;

    private readonly Vector3[] corners = ground.Mesh.Corners;
    private readonly NavSight sight = new(ground);
    private readonly Visit[] visits = new Visit[ground.Mesh.Corners.Length];
    private readonly PriorityQueue<int, float> open = new();
    private readonly List<int> fromStart = [], fromEnd = [];
    private Vector3 goal;

    /// <summary>Lists the corners of the path with its start and end; false when there is none.</summary>
    public bool Find(NavPlace start, NavPlace end, List<Vector3> path)
    {
        var last = Start;
        if (!sight.Look(start, end, fromStart) && !sight.Look(end, start, fromEnd) && !FindLastBend(start.Point, end.Point, out last))
            return false;

        path.Clear();
        path.Add(end.Point);
        for (var bend = last; bend != Start; bend = visits[bend].Previous)
            path.Add(corners[bend]);

        path.Add(start.Point);
        path.Reverse();
        return true;
    }

    private bool FindLastBend(Vector3 start, Vector3 end, out int bend)
    {
        goal = end;
        open.Clear();
        Array.Fill(visits, new Visit { Cost = float.PositiveInfinity });
        foreach (var last in fromEnd)
            visits[last].SeesEnd = true;

        foreach (var first in fromStart)
            Reach(first, Start, NavMesh.Distance(start, corners[first]));

        while (open.TryDequeue(out bend, out _))
        {
            ref var visit = ref visits[bend];
            // From here the estimate is the true rest, and no other is lower.
            if (visit.SeesEnd)
                return true;
            if (visit.IsDone)
                continue;

            visit.IsDone = true;
            foreach (var next in sight.SeenFrom(bend))
                Reach(next, bend, visit.Cost + NavMesh.Distance(corners[bend], corners[next]));
        }

        return false;
    }

    private void Reach(int bend, int previous, float cost)
    {
        ref var visit = ref visits[bend];
        if (visit.IsDone || cost >= visit.Cost)
            return;

        (visit.Cost, visit.Previous) = (cost, previous);
        open.Enqueue(bend, cost + NavMesh.Distance(corners[bend], goal));
    }

    private struct Visit
    {
        public float Cost;
        public int Previous;
        public bool IsDone, SeesEnd;
    }
}
