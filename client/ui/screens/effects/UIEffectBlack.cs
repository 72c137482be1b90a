using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>Puts a half dark sheet behind its object's children, as large as the screen, and counts the screens that cover the game so.</summary>
public class UIEffectBlack : Behaviour
{
    /// <summary>Whether the screen is counted.</summary>
    public bool IsFullScreenUI = true;

    public int ZOrder;

    /// <summary>What the names of the counted screens begin with; the object's own name unless set.</summary>
    public string rootName = "";

    private static int m_ActiveCount;

    // A screen may close without having opened, and be destroyed without closing.
    private readonly HashSet<string> counted = [];
    private Image? _blackImg;

    /// <summary>Whether any counted screen is open.</summary>
    public static bool IsActiveState => m_ActiveCount > 0;

    public Image blackImg
    {
        get
        {
            if (_blackImg)
                return _blackImg!;
            _blackImg = new SceneObject("blackImage", SceneObject, rect: true).Add<Image>();
            _blackImg.Color = new Color(0, 0, 0, 0.5f);
            return _blackImg;
        }
    }

    public void ShowBlack()
    {
        var sheet = blackImg.Rect;
        sheet.MoveFirst();
        sheet.SetAnchors(new Vector2(0.5f), new Vector2(0.5f));
        (sheet.LocalRotation, sheet.Position, sheet.LocalScale) = (Quaternion.Identity, Vector3.Zero, Vector3.One);
        sheet.AnchoredPosition3D = sheet.AnchoredPosition3D with { Z = ZOrder };
        if (GetInParents<CanvasScaler>(includeInactive: true) is not { ReferenceResolution: var size })
            return;

        var aspect = Camera.ScreenSize.X / Camera.ScreenSize.Y;
        if (size.X / size.Y < aspect)
            size.X = MathF.Floor(size.Y * aspect);
        else if (size.X / size.Y > aspect)
            size.Y = MathF.Floor(size.X / aspect);
        sheet.SizeDelta = size;
    }

    public void OnFrameOpen(string name)
    {
        if (rootName.Length == 0)
            rootName = Name;
        if (name.StartsWith(rootName, StringComparison.Ordinal) && counted.Add(name))
            m_ActiveCount++;
    }

    public void onCloseFrame(string name)
    {
        if (counted.Remove(name))
            m_ActiveCount--;
    }

    protected override void OnEnable()
    {
        ShowBlack();
        if (!IsFullScreenUI)
            return;
        Events.UI.OnFrameOpen += OnFrameOpen;
        Events.UI.onCloseFrame += onCloseFrame;
    }

    protected override void OnDisable()
    {
        Events.UI.OnFrameOpen -= OnFrameOpen;
        Events.UI.onCloseFrame -= onCloseFrame;
        m_ActiveCount -= counted.Count;
        counted.Clear();
    }

    protected override void OnDestroy() => Destroy(_blackImg?.SceneObject);
}
