using BrixGame.ScriptHost;

namespace BrixGame;

// The table of the classes that scripts may derive from. Of each row the generator makes the adaptor, and within it the proxy
// class "Adaptor". A proxy runs its base's own code where the script has no such method, and while that method is running.

[Adapts(typeof(BrixModule), "Start/0, Update/0, Dispose/0, OnStateChange/0, EnableInCurrentState/0")]
public sealed partial class BrixModuleAdapter;

[Adapts(typeof(UILogicBase), "OnShow/1, OnHide/0, OnInit/0, onClickClose/1, Dispose/0, Update/0, GetGuideUIItem/1")]
public sealed partial class UILogicBaseAdapter;

[Adapts(typeof(GameUIComponent), Widget)]
public sealed partial class GameUIComponentAdapter
{
    /// <summary>What the proxies of all widgets forward.</summary>
    internal const string Widget = "OnInit/0, Dispose/0, OnShow/1, OnHide/0, OnUpdate/0";
}

[Adapts(typeof(GameCheckBox), GameUIComponentAdapter.Widget)]
public sealed partial class GameCheckBoxAdapter;

[Adapts(typeof(GameLabel), GameUIComponentAdapter.Widget)]
public sealed partial class GameLabelComponentAdapter;

[Adapts(typeof(GamePanelExpander), GameUIComponentAdapter.Widget)]
public sealed partial class GamePanelExpanderAdapter;

[Adapts(typeof(GameButton), GameUIComponentAdapter.Widget, "OnClick/0")]
public sealed partial class GameButtonAdapter;

[Adapts(typeof(GameTile), GameUIComponentAdapter.Widget)]
public sealed partial class GameTileAdapter;

[Adapts(typeof(ReuseScrollObject), GameUIComponentAdapter.Widget, "OnRefresh/1")]
public sealed partial class ReuseScrollObjectAdapter;

[Adapts(
    typeof(Building),
    "OnLoad3DRes/2 onLoadparam, OnLoad2DRes/2 onLoadparam, OnSetPostion/0, Dispose/0, SetPosition/1 SetPositionParam",
    "ClickBuilding/0, InitConfData/2 onLoadparam, BuildTypeName/0, Recycle/0, SetPosition/2 setPositionParam, Update/0",
    "LongTapBuilding/0, OnLongTapDragEnd/0, ClearSelectEffect/0, AddSelectEffect/0",
    ForwardsToString = false)]
public sealed partial class BuildingAdapter;

[Adapts(typeof(DragItem), "OnInit/0, Dispose/0, OnShow/1 param4, OnHide/0, OnDragEnd/2, OnDrag/3 param2, OnDragStart/2", ForwardsToString = false)]
public sealed partial class DragItemAdapter
{
    public sealed partial class Adaptor
    {
        protected override string DragStr => "";

        public override void CopyFrom(DragItem? item) => throw new NotImplementedException("a drag item of the scripts cannot be the floating copy");
    }
}
