namespace Frameward.Game.Net;

/// <summary>A server connection, as exposed to scripts.</summary>
public interface INet
{
    string Name { get; }

    void ConnectToServer(string? host, int port);
    void ReConnectToServer();
    bool IsConnected();
    void Send(byte[]? body);
    void Update();
    void KickOut();
    void ExitGame();
    void OnPauseBackground();
    void OnResumeBackground();
}

public enum NetStatus
{
    None = 0,
    BeginConnect = 1,
    Connected = 2,
    ConnectFailed = 3,
    Disconnect = 4,
    TimeOut = 5,
}
