namespace Frameward.Engine;

/// <summary>One request to a server.</summary>
public sealed class WebCall : IPending
{
    public bool Done => true;

    public void Send() { }
}
