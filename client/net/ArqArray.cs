/*
 * A list over one array that doubles when full and offers a bulk removal at the front. The first
 * mLength slots hold the elements in order, and each removal resets the slots it frees to the
 * default, so the array does not keep removed objects alive. Enumeration goes through one cached
 * enumerator that reads the list live instead of a snapshot. Nothing here locks, so callers on
 * several threads must synchronise themselves.
 */
using System.Collections;

namespace BrixGame.Net;

/// <summary>
/// The transport's growable list: takes whole runs from its front in one move, and is walked without allocating.
/// It has a single enumerator, so only one loop at a time may walk it.
/// </summary>
public sealed class ArqArray<T> : IList<T>, ICollection
{
    private const int DefaultCapacity = 16;

    private T[] mArray;
    private int mLength;
    /// <summary>
    /// Created at the first enumeration and reused afterwards, which is what spares later loops the
    /// allocation.
    /// </summary>
    private MyEnumerator? mCacheMyEnumerator;

    public ArqArray() : this(DefaultCapacity)
    {
    }

    public ArqArray(int capacity) => mArray = new T[capacity];

    public int Capacity => mArray.Length;
    public int Length => mLength;
    public int Count => mLength;
    public bool IsSynchronized => false;
    public object SyncRoot => this;
    public bool IsReadOnly => throw new NotImplementedException();

    public T this[int index]
    {
        get
        {
            CheckIndex(index);
            return mArray[index];
        }
        set
        {
            CheckIndex(index);
            mArray[index] = value;
        }
    }

    /// <summary>
    /// Sets the capacity, but never below the number of elements: with 10 elements, Grow(4) leaves
    /// room for exactly 10. A smaller value can therefore shrink the array without losing anything.
    /// </summary>
    public void Grow(int capacity) => Array.Resize(ref mArray, Math.Max(capacity, mLength));

    public void Add(T item)
    {
        MakeRoom();
        mArray[mLength++] = item;
    }

    public void Insert(int index, T item) => InsertAt(item, index);

    public void InsertAt(T item, int index)
    {
        // An index equal to the length is allowed and appends. The cast turns a negative index
        // into a huge number, so one comparison covers both ends.
        if ((uint)index > (uint)mLength)
            throw new IndexOutOfRangeException();

        MakeRoom();
        // Array.Copy handles overlapping ranges as if through a temporary copy, so shifting within
        // the same array is sound.
        Array.Copy(mArray, index, mArray, index + 1, mLength - index);
        mArray[index] = item;
        mLength++;
    }

    public void RemoveAt(int index) => RemoveAt2(index);

    /// <summary>Removes an element and returns it.</summary>
    public T RemoveAt2(int index)
    {
        CheckIndex(index);

        T removed = mArray[index];
        mLength--;
        Array.Copy(mArray, index + 1, mArray, index, mLength - index);
        mArray[mLength] = default!;
        return removed;
    }

    /// <summary>
    /// Removes the first elements with a single move, where repeated RemoveAt(0) would shift the
    /// rest each time. A count below 1 does nothing; one beyond the length throws before anything
    /// changes.
    /// </summary>
    public void RemoveFront(int count)
    {
        if (count < 1)
            return;
        if (count > mLength)
            throw new IndexOutOfRangeException();

        // With 5 elements and a count of 2, the length becomes 3, slots 2 to 4 move to 0 to 2, and
        // slots 3 and 4 are cleared.
        mLength -= count;
        Array.Copy(mArray, count, mArray, 0, mLength);
        Array.Clear(mArray, mLength, count);
    }

    public T PopLast()
    {
        if (mLength == 0)
            throw new InvalidOperationException("poplast at empty array");

        T last = mArray[--mLength];
        mArray[mLength] = default!;
        return last;
    }

    public bool Remove(T item)
    {
        int index = IndexOf(item);
        if (index < 0)
            return false;

        RemoveAt2(index);
        return true;
    }

    public void Clear()
    {
        Array.Clear(mArray, 0, mLength);
        mLength = 0;
    }

    /// <summary>
    /// The search stops at mLength; otherwise looking for a default value would find an unused
    /// slot.
    /// </summary>
    public int IndexOf(T item) => Array.IndexOf(mArray, item, 0, mLength);

    public bool Contains(T item) => IndexOf(item) >= 0;

    public void CopyTo(T[] array, int arrayIndex) => Array.Copy(mArray, 0, array, arrayIndex, mLength);

    public void CopyTo(Array array, int index) => Array.Copy(mArray, 0, array, index, mLength);

    /// <summary>Starts the list's one enumerator again; a loop over the same list that still runs starts again with it.</summary>
    public MyEnumerator GetEnumerator()
    {
        mCacheMyEnumerator ??= new MyEnumerator(this);
        mCacheMyEnumerator.Reset();
        return mCacheMyEnumerator;
    }

    /// <summary>
    /// Walking through the interface, as LINQ does, uses the same cached enumerator and so also
    /// restarts a loop that is still running.
    /// </summary>
    IEnumerator<T> IEnumerable<T>.GetEnumerator() => GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    private void MakeRoom()
    {
        // Doubling a capacity of 0 would stay at 0, hence the separate first step to 16.
        if (mLength == mArray.Length)
            Grow(mArray.Length == 0 ? DefaultCapacity : 2 * mArray.Length);
    }

    private void CheckIndex(int index)
    {
        if ((uint)index >= (uint)mLength)
            throw new IndexOutOfRangeException();
    }

    /// <summary>Walks the list as it is at every step, elements included that are added on the way.</summary>
    public sealed class MyEnumerator(ArqArray<T> list) : IEnumerator<T>
    {
        private T mCurrent = default!;
        private int mIndex = -1;
        private ArqArray<T> mArray = list;

        public T Current => mCurrent;

        object? IEnumerator.Current => mCurrent;

        public bool MoveNext()
        {
            // Length and array are read afresh at each step, so a Grow during the loop does no
            // harm. Removing the current element moves its successor into the slot already passed,
            // and the walk skips it.
            if (mIndex + 1 >= mArray.mLength)
                return false;

            mCurrent = mArray.mArray[++mIndex];
            return true;
        }

        public void Reset() => mIndex = -1;

        /// <summary>
        /// Changes only the list; the position stays until Reset is called.
        /// </summary>
        public void ResetData(ArqArray<T> list) => mArray = list;

        public void Dispose()
        {
        }
    }
}
