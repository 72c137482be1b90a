namespace Stage;

/// <summary>A component that tells how large its object wants to be. A negative size means that it has no opinion.</summary>
public interface ILayoutElement
{
    /// <summary>Where several components of one object have an opinion, the highest priority counts, and the largest value among equals.</summary>
    int LayoutPriority => 0;

    /// <summary>Works out the sizes along an axis; the children's are known by then, and so is the width when heights are asked for.</summary>
    void MeasureLayout(int axis) { }

    float MinSize(int axis);

    float PreferredSize(int axis);

    /// <summary>The share of the space left over that the object takes.</summary>
    float FlexibleSize(int axis);
}
