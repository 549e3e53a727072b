namespace Frameward.Engine;

/// <summary>The base class of everything that is loaded from content files. All users of an asset share the same instance.</summary>
[ScriptAccessible]
public abstract class Asset
{
    /// <summary>The path that the asset was loaded from, without the file extension.</summary>
    public string Path { get; internal set; } = "";

    /// <summary>The last part of the path.</summary>
    public string Name => Path[(Path.LastIndexOf('/') + 1)..];

    /// <summary>False after <see cref="Unload"/> has been called.</summary>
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
