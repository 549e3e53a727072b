namespace Frameward.Game.Tests.Support;

public static class AllocationCounter
{
    /// <summary>Returns the number of bytes that an action allocates.</summary>
    /// <remarks>
    /// A garbage collection during the action can change the result by up to 8 KB, so the measurement is repeated in this case. If every attempt causes a
    /// collection, the action really does allocate.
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
