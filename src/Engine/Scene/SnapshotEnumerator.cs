namespace Frameward.Engine;

/// <summary>Enumerates a copy of a list, so that the list can be modified during the enumeration.</summary>
/// <remarks>Avoids allocations, but can only be used on the main thread.</remarks>
internal ref struct SnapshotEnumerator<T>
{
    private static readonly List<T> _stack = [];

    private readonly int _start, _end;
    private int _index;

    public SnapshotEnumerator(List<T> list)
    {
        _start = _stack.Count;
        _stack.AddRange(list);
        _end = _stack.Count;
        _index = _start - 1;
    }

    public readonly T Current => _stack[_index];

    public readonly SnapshotEnumerator<T> GetEnumerator() => this;

    public bool MoveNext() => ++_index < _end;

    public readonly void Dispose() => _stack.RemoveRange(_start, _end - _start);
}
