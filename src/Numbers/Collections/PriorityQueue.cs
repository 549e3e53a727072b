/*
 * Keeps the greatest element, as ordered by the comparer, at index 0 of an array whose first Count
 * slots hold the heap. Add lets a new element rise from the end, while TakeTop refills the root
 * with the last element, which SiftDown then lowers. Equal elements need not leave in insertion
 * order: A, B, C come out as A, C, B.
 */
using System.Runtime.CompilerServices;

namespace Frameward.Numbers;

/// <summary>A binary max-heap. The order of equal elements is deterministic.</summary>
public class PriorityQueue<T>(int capacity, IComparer<T>? comparer)
{
    private readonly IComparer<T> m_Comparer = comparer ?? Comparer<T>.Default;
    private T[] m_AttrData = new T[capacity];

    public PriorityQueue() : this(64, null)
    {
    }

    public PriorityQueue(int capacity) : this(capacity, null)
    {
    }

    public PriorityQueue(IComparer<T>? comparer) : this(64, comparer)
    {
    }

    public int Count { get; private set; }

    /// <summary>The element at the given index of the heap array. The children of element i are at 2i + 1 and 2i + 2.</summary>
    public T this[int index] => index >= 0 && index < Count
        ? m_AttrData[index]
        : throw new InvalidOperationException($"优先队列越界 索引：{index}");

    public T Top() => Count > 0 ? m_AttrData[0] : throw new InvalidOperationException("优先队列为空");

    public T TakeTop()
    {
        // Throws on an empty queue before Count is changed.
        T top = Top();
        T last = m_AttrData[--Count];
        // Without this, the unused slot would keep its object alive.
        if (RuntimeHelpers.IsReferenceOrContainsReferences<T>())
            m_AttrData[Count] = default!;
        if (Count > 0)
            SiftDown(last);
        return top;
    }

    public void Add(T v)
    {
        // Math.Max lets a queue with capacity 0 grow.
        if (Count == m_AttrData.Length)
            Array.Resize(ref m_AttrData, Math.Max(1, Count * 2));
        int i = Count++;
        // Adding 8 to 9, 5, 7 starts at index 3, moves 5 there from index 1 and stops below 9,
        // giving 9, 8, 7, 5.
        while (i > 0)
        {
            int parent = (i - 1) / 2;
            if (m_Comparer.Compare(v, m_AttrData[parent]) <= 0)
                break;
            m_AttrData[i] = m_AttrData[parent];
            i = parent;
        }
        m_AttrData[i] = v;
    }

    /// <summary>Returns the index of the first matching element, or -1 if there is none.</summary>
    public int FindIndex(Predicate<T> match) => Array.FindIndex(m_AttrData, 0, Count, match);

    public void Clear()
    {
        if (RuntimeHelpers.IsReferenceOrContainsReferences<T>())
            Array.Clear(m_AttrData, 0, Count);
        Count = 0;
    }

    private void SiftDown(T v)
    {
        int i = 0;
        for (int child = 1; child < Count; child = 2 * i + 1)
        {
            // Picks the greater child, or the right one on a tie, if there is a right child.
            if (child < Count - 1 && m_Comparer.Compare(m_AttrData[child], m_AttrData[child + 1]) <= 0)
                child++;
            if (m_Comparer.Compare(v, m_AttrData[child]) >= 0)
                break;
            m_AttrData[i] = m_AttrData[child];
            i = child;
        }
        m_AttrData[i] = v;
    }
}
