namespace Frameward.Engine;

/// <summary>A request for an asset, which is loaded at the start of the next frame.</summary>
public abstract class AssetRequest : IPendingOperation
{
    public bool IsDone { get; private protected set; }
}

/// <inheritdoc/>
public sealed class AssetRequest<T> : AssetRequest where T : Asset
{
    internal AssetRequest(Func<T?> load) => MainLoop.Post(() =>
    {
        // Complete the request even if loading fails, because a coroutine may be waiting for it.
        try
        {
            Result = load();
        }
        finally
        {
            IsDone = true;
        }
    });

    /// <summary>The loaded asset, or null if it is not loaded yet or does not exist.</summary>
    public T? Result { get; private set; }
}
