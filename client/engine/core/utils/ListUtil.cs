namespace BrixEngine.Implement;

/// <summary>Sorts lists in place; equal items keep their order.</summary>
[BrixGame.ForScripts]
public static class ListUtil
{
    public static void Sort<T>(List<T> list, Comparison<T> compare)
    {
        T[] sorted = [.. list.Order(Comparer<T>.Create(compare))];
        list.Clear();
        list.AddRange(sorted);
    }

    /// <summary>Moves the nodes, so that who holds one still holds its value.</summary>
    public static void Sort<T>(LinkedList<T> list, Comparison<T> compare)
    {
        var nodes = new List<LinkedListNode<T>>();
        for (var node = list.First; node is not null; node = node.Next)
            nodes.Add(node);

        Sort(nodes, (a, b) => compare(a.Value, b.Value));
        list.Clear();
        nodes.ForEach(list.AddLast);
    }
}
