namespace Frameward.Game.Tests.Support;

public static class AllocationCounter
{
    /// <summary>How many bytes a piece of work allocates.</summary>
    /// <remarks>
    /// A collection in the middle, which any thread can cause, shifts the count by up to 8 KB. Then
    /// the work is done once more; work that always causes one does allocate.
    /// </remarks>
    public static long CountBytes(Action work)
    {
        for (int triesLeft = 10; ; triesLeft--)
        {
            int collections = GC.CollectionCount(0);
            long before = GC.GetAllocatedBytesForCurrentThread();
            work();
            long allocated = GC.GetAllocatedBytesForCurrentThread() - before;
            if (GC.CollectionCount(0) == collections || triesLeft == 0)
                return allocated;
        }
    }
}
