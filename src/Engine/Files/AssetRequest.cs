namespace Frameward.Engine;

/// <summary>An asset that is being loaded.</summary>
public abstract class AssetRequest : IPending
{
    public bool IsDone { get; private protected set; }
}

/// <inheritdoc/>
public sealed class AssetRequest<T> : AssetRequest where T : Asset
{
    internal AssetRequest(Func<T?> load) => MainLoop.Post(() =>
    {
        // Whatever the loading does, nobody waits for ever.
        try
        {
            Result = load();
        }
        finally
        {
            IsDone = true;
        }
    });

    /// <summary>The asset; null until <see cref="AssetRequest.IsDone"/>, or when there is none.</summary>
    public T? Result { get; private set; }
}
