using Frameward.Game.Update;

namespace Frameward.App.DebugViews;

/// <summary>Two large buttons, of which the second breaks off the download in the background. The first does nothing.</summary>
public sealed class Test0 : Component
{
    protected override void OnDebugUi()
    {
        DebugUi.Button(new Rect(10, 10, 300, 180), "Start DownLoad");
        if (DebugUi.Button(new Rect(10, 200, 300, 180), "Stop DownLoad"))
            BackgroundDownload.Instance.StopDownload();
    }
}
