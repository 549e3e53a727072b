/*
 * Opens the privacy view in an otherwise empty scene and tests it in two ways: the text it
 * extracts from a page of a local file server, and the effect of its two buttons. The constructor
 * runs before each case, so the view is there when a test begins.
 */
using Frameward.Game.Tests.Shell;

namespace Frameward.App.Tests;

public class PrivacyViewTests : AppTest
{
    public PrivacyViewTests()
    {
        StartGame("--scene", "VerifyEmpty");
        RunUntil(() => UIRoot.Instance != null);
    }

    [Theory]
    [InlineData("<html><BODY class=x>Hi\nthere</BODY><body>Again</body>", "Hi\nthere", 0)]
    [InlineData("no page", null, 0)]
    [InlineData(null, null, 1)]
    public void PrivacyViewShowsBodyOfDownloadedPage(string? page, string? shown, int errors)
    {
        using var server = new FileServer();
        PrivaceView.URL = server.Root + "/";
        // With a null page the server has no file to deliver, which is the case that expects one
        // logged error.
        if (page != null)
            server.Files[""] = GameUtil.GetBytes(page);
        PrivaceView view = PrivaceView.Instance!;
        Label label = view.SceneObject.Find("img_bg/Scroll View/Viewport/Content/txt_content")!.Get<Label>()!;
        // Null means the label must keep its text, so that text is read before the download
        // starts.
        shown ??= label.Text;
        Coroutine task = view.StartCoroutine(view.GetContentFromServer());
        RunUntil(() => task.IsDone, maxFrames: int.MaxValue); // the request takes real time, so the number of frames varies
        Assert.Equal((shown, errors), (label.Text, Errors.Count));
    }

    [Theory]
    [InlineData("btn_agree", true)]
    [InlineData("btn_reject", false)]
    public void GameContinuesOnlyAfterAgreement(string button, bool agrees)
    {
        bool isCalled = false;
        PrivaceView.Instance!.Show(() => isCalled = true);
        PrivaceView.Instance.SceneObject.Find("img_bg/" + button)!.Get<Button>()!.Click.Emit();
        Assert.Equal((agrees, agrees, !agrees), (isCalled, Preferences.GetInt("PrivaceAgreement") == 1, Application.IsQuitting));
    }
}
