namespace Frameward.Engine;

/// <summary>Something loaded from a file. It is shared by all who ask for it and does not change.</summary>
[Scripted]
public abstract class Asset
{
    /// <summary>The path that it was asked for by.</summary>
    public string Path { get; internal set; } = "";

    /// <summary>The last part of the path.</summary>
    public string Name => Path[(Path.LastIndexOf('/') + 1)..];

    /// <summary>False once it is unloaded.</summary>
    public bool IsLoaded { get; private set; } = true;

    /// <summary>Frees it; whoever asks for the path again gets a new one.</summary>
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
