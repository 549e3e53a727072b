namespace Frameward.Engine;

/// <summary>Goes through a copy of a list, so that what happens on the way may change the list.</summary>
/// <remarks>The copies of nested walks lie on one stack, hence no walk allocates. Main thread only.</remarks>
internal ref struct Walk<T>
{
    private static readonly List<T> stack = [];

    private readonly int start, end;
    private int at;

    public Walk(List<T> list)
    {
        start = stack.Count;
        stack.AddRange(list);
        end = stack.Count;
        at = start - 1;
    }

    public readonly T Current => stack[at];

    public readonly Walk<T> GetEnumerator() => this;

    public bool MoveNext() => ++at < end;

    public readonly void Dispose() => stack.RemoveRange(start, end - start);
}
