namespace Frameward.Game.Shell.Common;

/// <summary>The root object of the UI. It holds the canvas and is the parent of all views.</summary>
public sealed class UIRoot : Component
{
    public static UIRoot? Instance { get; private set; }

    public SceneObject Trans => SceneObject;
    public Canvas Scaler { get; private set; } = null!;
    public Camera m_UICamera => Scaler.Camera;
    public Camera UICameara => m_UICamera;

    protected override void OnCreate()
    {
        Scaler = SceneObject.GetOrAdd<Canvas>();
        if (Instance != null)
            Log.Error($"\"{SceneObject.Name}\" has a second UIRoot component, which is ignored. The UI root is \"{Instance.SceneObject.Name}\".");
        Instance ??= this;
        UpdateCanvasScale();
    }

    // Updates the scale every frame, because the window can be resized at any time.
    protected override void OnUpdate() => UpdateCanvasScale();

    protected override void OnDestroy()
    {
        if (Instance == this)
            Instance = null;
    }

    /// <summary>Scales the canvas so that its reference area always fits on the screen.</summary>
    private void UpdateCanvasScale() => Scaler.MatchWidthOrHeight = Scaler.ReferenceSize.X * Screen.Height > Scaler.ReferenceSize.Y * Screen.Width ? 0 : 1;
}
