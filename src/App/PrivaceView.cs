using System.Text.RegularExpressions;

namespace Frameward.App;

/// <summary>Asks the player to accept the privacy policy. Rejecting it closes the application.</summary>
public sealed partial class PrivaceView : Component
{
    private static PrivaceView? instance;

    private Action? onAgreeCallback;
    private Label txtContent = null!;

    /// <summary>URL of a page whose body is shown as the policy text. Set when the game is deployed.</summary>
    public static string URL { get; set; } = "";

    /// <summary>Returns the view and creates it if necessary. Returns null if the content has no such view.</summary>
    public static PrivaceView? Instance => instance.Exists() ? instance : instance = BuiltInView.Open<PrivaceView>(nameof(PrivaceView), nameof(PrivaceView));

    public void Show(Action? callback) => onAgreeCallback = callback;

    public void OnAgree()
    {
        Preferences.Set("PrivaceAgreement", 1);
        onAgreeCallback?.Invoke();
        Object.Destroy();
    }

    public void OnReject() => Application.Quit();

    /// <summary>Coroutine that downloads the policy text. The current text stays if the response has no body element.</summary>
    public IEnumerator<Wait> GetContentFromServer()
    {
        using HttpRequest call = Http.Get(URL);
        yield return Wait.For(call);
        if (call.Error != "")
            Log.Error("Request Failed: " + call.Error);
        else if (BodyRegex().Match(call.Text) is { Success: true } body)
            txtContent.Text = body.Groups[1].Value;
    }

    protected override void OnCreate()
    {
        GetRequiredChild<Button>("img_bg/btn_reject").Click.Add(OnReject);
        GetRequiredChild<Button>("img_bg/btn_agree").Click.Add(OnAgree);
        txtContent = GetRequiredChild<Label>("img_bg/Scroll View/Viewport/Content/txt_content");
        txtContent.Object.Add<LinkClickHandler>();
    }

    [GeneratedRegex(@"<body[^>]*>([\s\S]*?)<\/body>", RegexOptions.IgnoreCase)]
    private static partial Regex BodyRegex();

    private T GetRequiredChild<T>(string path) where T : Component =>
        Object.Find(path)?.Get<T>() ?? throw new InvalidDataException($"{Object.Name} has no child \"{path}\" with a {typeof(T).Name}.");
}
