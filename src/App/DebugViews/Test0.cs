using Frameward.Game.Update;

namespace Frameward.App.DebugViews;

/// <summary>Shows two buttons. "Stop DownLoad" stops the background download, and "Start DownLoad" does nothing.</summary>
public sealed class Test0 : Component
{
    protected override void OnDebugUi()
    {
        DebugUi.Button(new Rect(10, 10, 300, 180), "Start DownLoad");
        if (DebugUi.Button(new Rect(10, 200, 300, 180), "Stop DownLoad"))
            BackgroundDownload.Instance.StopDownload();
    }
}
