namespace Frameward.Game.Tests.Support;

public static class AllocationCounter
{
    /// <summary>Returns the number of bytes that an action allocates.</summary>
    /// <remarks>Runs the action again if a garbage collection distorts the result.</remarks>
    public static long CountAllocatedBytes(Action work)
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
