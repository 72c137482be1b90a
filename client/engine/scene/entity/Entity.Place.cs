/*
 * Holds the place of an entity as remembered values and, once loaded, in the object's Transform:
 * setters write both, getters read the Transform while there is one. OnLoadRes measures the bounds
 * and then assigns Parent, which carries the remembered position, rotation and scale onto the new
 * object unless the entity is virtual. A box for scale 1 is kept beside the one in use, so a new
 * scale needs no new measuring.
 */
using System.Numerics;
using Stage;

namespace BrixEngine;

// Where the entity stands and how much room it takes.
public partial class Entity
{
    private Vector3 mPos;
    private Vector3 mLocalPos;
    private Quaternion mLocalRotation = Quaternion.Identity;
    private Quaternion mRotation = Quaternion.Identity;
    private Vector3 mScale = Vector3.One;
    private Vector3 mOri = Vector3.UnitZ;
    private Transform? mParent;
    private Bounds mBounds;
    private Bounds mOriBounds;
    private bool mCustomBound;

    public Vector3 Position
    {
        get => IsLoaded ? Transform.Position : mPos;
        set
        {
            // Remembered even while loaded, because Parent reuses it as a local position: (1, 0,
            // 0) set before the load, under an unturned and unscaled parent at (10, 0, 0), reads
            // as (11, 0, 0) afterwards.
            mPos = value;
            if (IsLoaded)
                Transform.Position = value;
        }
    }

    public Vector3 LocalPosition
    {
        get => IsLoaded ? Transform.LocalPosition : mLocalPos;
        set
        {
            mLocalPos = value;
            if (IsLoaded)
                Transform.LocalPosition = value;
        }
    }

    public Quaternion Rotation
    {
        get => IsLoaded ? Transform.Rotation : mRotation;
        set
        {
            mRotation = value;
            if (IsLoaded)
                Transform.Rotation = value;
        }
    }

    public Quaternion LocalRotation
    {
        get => IsLoaded ? Transform.LocalRotation : mLocalRotation;
        set
        {
            mLocalRotation = value;
            if (IsLoaded)
                Transform.LocalRotation = value;
        }
    }

    public Vector3 Orientation
    {
        get => IsLoaded ? Transform.Forward : mOri;
        set
        {
            mOri = value;
            Rotation = Rotations.Look(value);
        }
    }

    public Vector3 Scale
    {
        get => IsLoaded ? Transform.LocalScale : mScale;
        set
        {
            mScale = value;
            if (IsLoaded)
                Transform.LocalScale = value;

            // Only X serves as the factor: 2 turns centre (1, 2, 0) and size (1, 4, 1) into (1, 4,
            // 0) and (2, 8, 2).
            mBounds = Scaled(mOriBounds, value.X);
        }
    }

    public Transform? Parent
    {
        get => IsLoaded ? Transform.Parent : mParent;
        set
        {
            // A parent may have gone while the template was on its way.
            mParent = value ? value : null;
            if (IsVirtual || !IsLoaded)
                return;

            // The parent comes first, since the local values below count from it. Moves made
            // through LocalPosition are not in mPos and are lost here.
            Transform.SetParent(mParent);
            (Transform.LocalRotation, Transform.LocalPosition, Transform.LocalScale) = (mRotation, mPos, mScale);
            KeepAcrossScenes();
        }
    }

    /// <summary>The box around the models, counted from the entity's position. One that is set is for scale 1, and is not measured again.</summary>
    public Bounds Bound
    {
        get => mBounds;
        set
        {
            (mOriBounds, mCustomBound) = (value, true);
            mBounds = Scaled(value, Scale.X);
        }
    }

    public Bounds BoundInScene => Bounds.Around(Position + mBounds.Center, mBounds.Size);

    /// <summary>A figure grows from its feet: of the centre, only the height changes.</summary>
    private static Bounds Scaled(Bounds box, float factor) => Bounds.Around(box.Center * new Vector3(1, factor, 1), box.Size * factor);

    private void MeasureBounds()
    {
        if (mCustomBound)
            return;

        mBounds = SceneObjectUtil.GetSceneObjectBounds(SceneObject!);
        // Works back to scale 1: a height of 4 measured at scale 2 is stored as 2. At scale 0 the
        // division is avoided and the box stays as measured.
        mOriBounds = Scale.X == 0 ? mBounds : Scaled(mBounds, 1 / Scale.X);
    }
}
