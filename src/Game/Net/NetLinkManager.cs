namespace Frameward.Game.Net;

/// <summary>Knows all TCP links by name and updates them once a frame.</summary>
public sealed class NetLinkManager : MonoSingleton<NetLinkManager>
{
    public const string LINK_BATTLE = "Battle";
    public const string LINK_VERTIFY = "Verify";

    /// <summary>No job of a verification server can be larger than the buffer of its link.</summary>
    public const int VerifyBufferSize = 512 << 10;

    private readonly List<NetLink> links = [];

    /// <summary>The place of the link that is updated next; listeners may dispose links meanwhile.</summary>
    private int _nextLinkIndex;

    /// <summary>The link of that name; one that exists keeps its buffers.</summary>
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

    // Nobody would update the others either, and their servers should not wait for them.
    protected override void OnDestroy()
    {
        while (links.Count > 0)
            Dispose(links[^1]);
        base.OnDestroy();
    }
}
