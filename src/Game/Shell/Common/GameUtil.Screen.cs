using Frameward.Game.Battle.View;

namespace Frameward.Game.Shell.Common;

// Functions for the screen, UI, cameras and videos. UI positions are in UI units from the lower-left corner.
public static partial class GameUtil
{
    /// <summary>The objects found by the last call to <see cref="GraphicRaycaster"/>, from front to back.</summary>
    public static List<SceneObject> m_GraphicRaycasterHitList { get; set; } = [];

    private static UIRoot Root => UIRoot.Instance ?? throw new InvalidOperationException("The UI has no UIRoot component.");

    /// <summary>Returns the number of screen pixels per UI unit.</summary>
    public static float GetCanvasScalerFactor() => Root.Scaler.ScaleFactor;

    public static float GetCanvasScalerMatch() => Root.Scaler.MatchWidthOrHeight;

    public static Vec2 GetMousePosInUI(Vec2 mousePos) => mousePos / GetCanvasScalerFactor();

    public static Vec2 WorldPositionToUI(Camera mainCamera, Vec3 pos)
    {
        Vec3 view = mainCamera.WorldToViewport(pos);
        return GetViewPointPos(new Vec2(view.X, view.Y));
    }

    public static Vec2 WorldPositionToUI(Vec3 pos) => WorldPositionToUI(Root.m_UICamera, pos);

    /// <param name="viewPoint">The viewport position, from 0 to 1 on each axis.</param>
    public static Vec2 GetViewPointPos(Vec2 viewPoint) => GetMousePosInUI(new Vec2(viewPoint.X * Screen.Width, viewPoint.Y * Screen.Height));

    /// <summary>Converts a world position to a UI position, using the battle camera. Returns zero if there is no battle camera.</summary>
    public static Vec3 WorldToScreenPoint(Vec3 canvasPosition)
    {
        Vec2 uiPosition = BattleView.Camera.MainCamera is { } camera ? WorldPositionToUI(camera, canvasPosition) : Vec2.Zero;
        return new Vec3(uiPosition.X, uiPosition.Y, 0);
    }

    /// <summary>Finds the UI objects on a canvas that are under the pointer. Call <see cref="GetGraphicRaycasterHitList"/> to get the results.</summary>
    /// <param name="raycaster">The canvas, or any other component on the same object.</param>
    public static void GraphicRaycaster(Component raycaster, Pointer data)
    {
        m_GraphicRaycasterHitList.Clear();
        raycaster.SceneObject.Get<Canvas>()?.HitTestAll(data.Position, m_GraphicRaycasterHitList);
    }

    public static List<SceneObject> GetGraphicRaycasterHitList() => m_GraphicRaycasterHitList;

    /// <summary>Returns the target of the text link under the pointer, or an empty string.</summary>
    public static string GetLinkContent(Label? tmpText) => tmpText.Exists() && Input.Pointers is [var pointer, ..] ? tmpText.GetLinkAt(pointer.Position) ?? ""
        : "";

    /// <summary>
    /// Removes the callbacks from a UI object and its children, and optionally destroys the object. Keeps the callbacks of <see cref="PointerEvents"/> and
    /// <see cref="Joystick"/>.
    /// </summary>
    public static void DestroyUIObj(SceneObject? obj, bool isDestroy)
    {
        if (!obj.Exists())
            return;
        foreach (Component component in obj.GetAll(typeof(Component), includeChildren: true, includeInactive: true))
            RemoveEventHandlers(component);
        if (isDestroy)
            obj.Destroy();
    }

    /// <summary>Stops all tweens of the given target at their current values.</summary>
    public static void KillTween(object? data)
    {
        if (data != null)
            Tweens.Stop(data);
    }

    /// <summary>
    /// Enables or disables post-processing on the battle camera, or on the main camera if there is no battle. The vignette is only enabled if `isHigh` is true.
    /// </summary>
    public static void SetHighPostQuality(bool enabled, bool isHigh)
    {
        SceneObject? camera = (BattleView.Camera.MainCamera ?? World.MainCamera)?.SceneObject ?? World.FindByTag("MainCamera");
        camera?.Get<PostProcessing>()?.Enabled = enabled;
        if (camera?.Get<PostProcessingVolume>() is not { } area)
            return;
        area.Enabled = enabled;
        if (enabled)
            area.Profile?.Find("vignette")?.Enabled = isHigh;
    }

    /// <summary>Limits the post-processing of a camera to the volumes on one layer.</summary>
    public static void SetPostProcessLayer(PostProcessing? layer, string name)
    {
        if (layer.Exists())
            layer.VolumeMask = Layers.GetMask(name);
    }

    /// <summary>Does nothing, because scenes have no baked lightmaps.</summary>
    public static void ClearSceneLightmap() { }

    /// <summary>Destroys the clip overrides of the object's animator, if there are any.</summary>
    public static void DestroyAniController(SceneObject? obj) => (obj?.Get<Animator>()?.States as AnimationStateSetOverride)?.Destroy();

    /// <summary>Returns the offsets of a camera shake. Each offset is roughly opposite to the previous one, and the last is zero.</summary>
    /// <param name="duration">The duration in seconds.</param>
    /// <param name="strength">The maximum offset on each axis.</param>
    /// <param name="vibrato">The number of offsets per second.</param>
    /// <param name="randomness">The maximum random deviation of the direction in degrees.</param>
    /// <param name="fadeOut">Whether the offsets become smaller over time.</param>
    public static Vec3[] CaculateShakeKeys(float duration, Vec3 strength, int vibrato = 10, float randomness = 90, bool fadeOut = true)
    {
        const int maxShakeKeys = 10_000;
        var keys = new Vec3[Math.Clamp((int)(vibrato * duration), 2, maxShakeKeys)];
        float magnitude = strength.Length, step = magnitude / keys.Length, angle = NonDeterministicRandom.Float(0, 360);
        for (int i = 0; i < keys.Length - 1; i++)
        {
            if (i > 0)
                angle += NonDeterministicRandom.Float(-randomness, randomness) - 180;
            Quat rotation = Quat.FromEuler(new Vec3(0, NonDeterministicRandom.Float(-randomness, randomness), 0));
            Vec3 key = rotation.Rotate(Vector3FromAngle(angle, magnitude));
            key = new Vec3(ClampLength(key, strength.X).X, key.Y, key.Z);
            key = new Vec3(key.X, ClampLength(key, strength.Y).Y, key.Z);
            keys[i] = new Vec3(key.X, key.Y, ClampLength(key, strength.Z).Z);
            if (fadeOut)
                magnitude -= step;
            strength = ClampLength(strength, magnitude);
        }
        return keys;
    }

    /// <summary>Does nothing except log a warning, because videos are not supported.</summary>
    public static void PlayVideo(string video, bool loop, float volume, SceneObject playerTrans)
    {
        string path = $"{GetAppContentResPath()}/{video}.mp4";
        ApplicationHost.Instance?.ExistInAndroid(path, exists =>
        {
            if (!exists)
                GameLog.LogWarning($"Video {path} not Exist!");
            else if (playerTrans.Exists())
                PlayVideoDirectly(path, loop, volume, playerTrans);
        });
    }

    private static void PlayVideoDirectly(string videoPath, bool loop, float volume, SceneObject playerTrans)
    {
        VideoPlayer player = playerTrans.GetOrAdd<VideoPlayer>();
        (player.Location, player.Loop, player.Volume) = (videoPath, loop, volume);
        player.Play();
    }

    private static Vec3 Vector3FromAngle(float degrees, float magnitude)
    {
        var (sin, cos) = Angles.SinCos(degrees);
        return new Vec3(cos * magnitude, sin * magnitude, 0);
    }

    private static Vec3 ClampLength(Vec3 vector, float length) => vector.Length > MathF.Abs(length) ? vector.Normalized * length : vector;

    private static void RemoveEventHandlers(Component component)
    {
        (component as Control)?.FocusGained.Clear();
        (component as Control)?.FocusLost.Clear();
        switch (component)
        {
            case Button button:
                button.Click.Clear();
                break;
            case Toggle toggle:
                toggle.Changed.Clear();
                break;
            case Slider slider:
                slider.Changed.Clear();
                break;
            case Dropdown choice:
                choice.Changed.Clear();
                break;
            case TextField field:
                field.Changed.Clear();
                field.EditingEnded.Clear();
                field.Submitted.Clear();
                break;
            case ScrollArea area:
                area.Changed.Clear();
                break;
            case ClipArea mask:
                mask.SceneObject.Get<Image>()?.Sprite = null;
                break;
            case ICallbackHolder widget:
                widget.Clear();
                break;
        }
    }
}
