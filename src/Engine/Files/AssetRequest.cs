namespace Frameward.Engine;

/// <summary>A request for an asset that is loaded in a later frame.</summary>
public abstract class AssetRequest : IPending
{
    public bool IsDone { get; private protected set; }
}

/// <inheritdoc/>
public sealed class AssetRequest<T> : AssetRequest where T : Asset
{
    internal AssetRequest(Func<T?> load) => MainLoop.Post(() =>
    {
        // The request must complete even if loading fails, because a coroutine may be waiting for it.
        try
        {
            Result = load();
        }
        finally
        {
            IsDone = true;
        }
    });

    /// <summary>The loaded asset. Null until <see cref="AssetRequest.IsDone"/> is true, or if the asset does not exist.</summary>
    public T? Result { get; private set; }
}
