using Frameward.Game.Update;

namespace Frameward.App.DebugViews;

/// <summary>Shows two large buttons. The second stops the background download; the first does nothing.</summary>
public sealed class Test0 : Component
{
    protected override void OnDebugUi()
    {
        DebugUi.Button(new Rect(10, 10, 300, 180), "Start DownLoad");
        if (DebugUi.Button(new Rect(10, 200, 300, 180), "Stop DownLoad"))
            BackgroundDownload.Instance.StopDownload();
    }
}
