namespace Frameward.App.Tests.Online;

/// <summary>Runs inside a <see cref="Client"/>: brings the game to where its menus would enter a battle, without a window and with checksums on.</summary>
internal static class ClientStart
{
    public static List<string> Errors { get; } = [];

    public static void Begin(string home, string server)
    {
        Application.Start(home, null);
        Errors.Clear();
        Log.Received += line =>
        {
            if (line.Kind is LogKind.Error or LogKind.Exception)
                Errors.Add(line.Text);
        };
        new SceneObject("Application").Add<ScriptHost>();
        Arena.LoadContent(null);
        ((ScriptHost)ApplicationHost.Instance!).OpenLua();
        SceneFile.Know<CameraLook>();
        SceneFile.Know<LookArea>();
        FrameSyncMgr.IsCheckSync = true;

        var address = NetAddress.Split(server)!.Value;
        NetLinkManager.Instance.Create(GameTcpNetwork.LinkName, NetBuffer.DafultSize).ConnectToServer(address.ip, address.port);
    }
}
