namespace Frameward.Game.Net;

/// <summary>Stores all TCP connections by name and updates them every frame.</summary>
public sealed class NetLinkManager : MonoSingleton<NetLinkManager>
{
    public const string LINK_BATTLE = "Battle";
    public const string LINK_VERTIFY = "Verify";

    /// <summary>The size of the verification server's receive buffer in bytes. Battles with larger recordings cannot be verified.</summary>
    public const int VerificationBufferSize = 512 << 10;

    private readonly List<NetLink> links = [];

    /// <summary>The index of the next connection to update. Adjusted if a listener removes a connection during the update.</summary>
    private int _nextLinkIndex;

    /// <summary>Returns the connection with the given name. If it does not exist, creates it with the given buffer size.</summary>
    public NetLink Create(string linkName, int buffSize)
    {
        if (GetLink(linkName) is { } existing)
            return existing;
        var link = new NetLink(linkName, buffSize);
        links.Add(link);
        return link;
    }

    public NetLink? GetLink(string? linkName) => links.Find(link => link.Name == linkName);

    public void Dispose(string? linkName) => Dispose(GetLink(linkName));

    public void Dispose(NetLink? link)
    {
        int index = links.IndexOf(link!);
        if (index < 0)
            return;
        link!.Dispose();
        links.RemoveAt(index);
        if (index < _nextLinkIndex)
            _nextLinkIndex--;
    }

    protected override void OnUpdate()
    {
        for (_nextLinkIndex = 0; _nextLinkIndex < links.Count;)
            links[_nextLinkIndex++].Update();
    }

    // Closes all connections, because they are no longer updated once this manager is destroyed.
    protected override void OnDestroy()
    {
        while (links.Count > 0)
            Dispose(links[^1]);
        base.OnDestroy();
    }
}
