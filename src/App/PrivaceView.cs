using System.Text.RegularExpressions;

namespace Frameward.App;

/// <summary>Asks the player to accept the privacy policy. If the player rejects it, the application closes.</summary>
public sealed partial class PrivaceView : Component
{
    private static PrivaceView? instance;

    private Action? onAgreeCallback;
    private Label txtContent = null!;

    /// <summary>The URL of the privacy policy. <see cref="GetContentFromServer"/> shows the body of this page in the view.</summary>
    public static string URL { get; set; } = "";

    /// <summary>Returns the view, creating it if necessary. Returns null if its layout file is missing.</summary>
    public static PrivaceView? Instance => instance.Exists() ? instance : instance = BuiltInViews.Open<PrivaceView>(nameof(PrivaceView), nameof(PrivaceView));

    public void Show(Action? callback) => onAgreeCallback = callback;

    public void OnAgree()
    {
        Preferences.Set("PrivaceAgreement", 1);
        onAgreeCallback?.Invoke();
        SceneObject.Destroy();
    }

    public void OnReject() => Application.Quit();

    /// <summary>Downloads the privacy policy. If the download fails, the text does not change.</summary>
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
        txtContent.SceneObject.Add<LinkClickHandler>();
    }

    [GeneratedRegex(@"<body[^>]*>([\s\S]*?)<\/body>", RegexOptions.IgnoreCase)]
    private static partial Regex BodyRegex();

    private T GetRequiredChild<T>(string path) where T : Component =>
        SceneObject.Find(path)?.Get<T>() ?? throw new InvalidDataException($"{SceneObject.Name} has no child \"{path}\" with a {typeof(T).Name}.");
}
