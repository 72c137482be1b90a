/*
 * Keeps an owner's list and the drawing containers in step: both calls change the two together,
 * and one owner's widgets may lie in several containers.
 */
namespace BrixGame;

/// <summary>The head widgets of one owner.</summary>
internal sealed class HeadUIInfoEntry
{
    public List<HeadUIInfoDetail> DetailList { get; } = [];

    public HeadUIInfoDetail? Find(GameUIComponent widget) => DetailList.Find(detail => detail.UIComponent == widget);

    /// <exception cref="InvalidOperationException">The owner has that widget already.</exception>
    public void Register(HeadUIInfoDetail detail, HeadUIContainer container)
    {
        // Checked before anything is changed, so a refused widget leaves list and container as
        // they were.
        if (Find(detail.UIComponent) is not null)
            throw new InvalidOperationException("Already managed ui component:" + detail.UIComponent.sceneObject?.Name);

        DetailList.Add(detail);
        container.RegisterHeadUI(detail);
    }

    public void UnRegister(HeadUIInfoDetail detail)
    {
        DetailList.Remove(detail);
        // Container is set by Register and cleared here, so a detail can be unregistered only
        // once.
        detail.Container!.UnRegisterHeadUI(detail);
    }
}
