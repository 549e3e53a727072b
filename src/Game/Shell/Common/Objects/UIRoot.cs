namespace Frameward.Game.Shell.Common;

/// <summary>The root of the interface, below which all views are placed. It sits beside a canvas.</summary>
public sealed class UIRoot : Component
{
    public static UIRoot? Instance { get; private set; }

    public SceneObject Trans => Object;
    public Canvas Scaler { get; private set; } = null!;
    public Box RectTrans => Object.GetOrAdd<Box>();
    public Camera m_UICamera => Scaler.Camera;
    public Camera UICameara => m_UICamera;

    protected override void WhenCreated()
    {
        Scaler = Object.GetOrAdd<Canvas>();
        if (Instance != null)
            Log.Error($"\"{Object.Name}\" is a second root of the interface; \"{Instance.Object.Name}\" stays the one.");
        Instance ??= this;
        FitScreen();
    }

    // A window can change its shape at any time.
    protected override void EachFrame() => FitScreen();

    protected override void WhenDestroyed()
    {
        if (Instance == this)
            Instance = null;
    }

    /// <summary>The whole reference area stays in sight: a narrower screen keeps its width, a wider one its height.</summary>
    private void FitScreen() => Scaler.Match = Scaler.Reference.X * Screen.Height > Scaler.Reference.Y * Screen.Width ? 0 : 1;
}
