namespace Frameward.Engine;

/// <summary>An object loaded from a file. It is shared by all its users and does not change.</summary>
[Scripted]
public abstract class Asset
{
    /// <summary>The path with which the asset was loaded.</summary>
    public string Path { get; internal set; } = "";

    /// <summary>The last part of the path.</summary>
    public string Name => Path[(Path.LastIndexOf('/') + 1)..];

    /// <summary>False after <see cref="Unload"/> was called.</summary>
    public bool IsLoaded { get; private set; } = true;

    /// <summary>Releases the asset. The next request for its path loads it again.</summary>
    public void Unload()
    {
        if (!IsLoaded)
            return;
        IsLoaded = false;
        OnUnload();
        MainLoop.Window?.Release(this);
    }

    protected virtual void OnUnload() { }
}
