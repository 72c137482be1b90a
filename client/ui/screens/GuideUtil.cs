using Stage;

namespace BrixGame;

/// <summary>For the tutorial: finds what it points at, and keeps fingers away from all the rest.</summary>
[ForScripts]
public static class GuideUtil
{
    private static readonly Dictionary<int, List<Graphic>> invalidDic = [];
    private static int callTimes;

    private static SceneObject? uiRoot => FrameMgr.Instance.GetRoot();

    /// <summary>Follows names joined by ":" from the root of all screens. "#0" stands for the first active child; other numbers are passed over.</summary>
    public static Transform? GetUITransformByID(string id)
    {
        var at = uiRoot;
        foreach (var segment in id.Split(':'))
        {
            if (at is null)
                break;
            if (segment.StartsWith("#0", StringComparison.Ordinal))
                at = FirstActiveChild(at);
            else if (!segment.StartsWith('#'))
                at = at.Child(segment);
        }

        return at?.Transform;
    }

    /// <summary>Closes the message box and lets only the given objects take touches. Answers the number that undoes it.</summary>
    public static int InvalidRaycastTarget(SceneObject? keepObject, List<SceneObject>? keepList)
    {
        var number = ++callTimes;
        // A notice such as that of a lost line is the only way on.
        var notice = Alert.IsAnyAnswerDue ? FrameMgr.Instance.GetFrame("UI-Alert")?.SceneObject : null;
        if (!Alert.IsAnyAnswerDue)
            Alert.Hide();

        var blocked = (uiRoot?.GetAllInChildren<Graphic>() ?? [])
            .Except(notice?.GetAllInChildren<Graphic>() ?? [])
            .Where(graphic => graphic.SceneObject != keepObject && keepList?.Contains(graphic.SceneObject) != true)
            // A text takes touches as soon as it gets a link.
            .Where(static graphic => graphic.TakesTouches || (graphic is AdvancedText && !Blocks(graphic)))
            .ToList();
        foreach (var graphic in blocked)
            graphic.TakesTouches = false;
        invalidDic[number] = blocked;
        return number;
    }

    /// <summary>Lets those take touches again that the call of that number has blocked.</summary>
    public static void ValidateCollider(int callNumber)
    {
        if (!invalidDic.Remove(callNumber, out var blocked))
            return;
        foreach (var graphic in blocked.Where(static graphic => graphic))
            graphic.TakesTouches = graphic is not AdvancedText { HasLinks: false };
    }

    internal static bool Blocks(Graphic graphic) => invalidDic.Count > 0 && invalidDic.Values.Any(blocked => blocked.Contains(graphic));

    private static SceneObject? FirstActiveChild(SceneObject parent)
    {
        foreach (var child in parent.Transform)
        {
            if (child.SceneObject.ActiveInHierarchy)
                return child.SceneObject;
        }

        return null;
    }
}
