namespace Frameward.Game.Shell.Common;

/// <summary>The root of the interface, below which all views are placed. It sits beside a canvas.</summary>
public sealed class UIRoot : Component
{
    public static UIRoot? Instance { get; private set; }

    public SceneObject Trans => Object;
    public Canvas Scaler { get; private set; } = null!;
    public LayoutBox RectTrans => Object.GetOrAdd<LayoutBox>();
    public Camera m_UICamera => Scaler.Camera;
    public Camera UICameara => m_UICamera;

    protected override void OnCreate()
    {
        Scaler = Object.GetOrAdd<Canvas>();
        if (Instance != null)
            Log.Error($"\"{Object.Name}\" is a second root of the interface; \"{Instance.Object.Name}\" stays the one.");
        Instance ??= this;
        FitScreen();
    }

    // A window can change its shape at any time.
    protected override void OnUpdate() => FitScreen();

    protected override void OnDestroy()
    {
        if (Instance == this)
            Instance = null;
    }

    /// <summary>The whole reference area stays in sight: a narrower screen keeps its width, a wider one its height.</summary>
    private void FitScreen() => Scaler.MatchHeight = Scaler.ReferenceSize.X * Screen.Height > Scaler.ReferenceSize.Y * Screen.Width ? 0 : 1;
}
