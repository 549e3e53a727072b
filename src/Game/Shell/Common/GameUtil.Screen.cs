using Frameward.Game.Battle.View;

namespace Frameward.Game.Shell.Common;

// Screen, interface, cameras and films. Places in the interface count in its units from the lower left corner.
public static partial class GameUtil
{
    /// <summary>What the last <see cref="GraphicRaycaster"/> hit, the front one first.</summary>
    public static List<SceneObject> m_GraphicRaycasterHitList { get; set; } = [];

    private static UIRoot Root => UIRoot.Instance ?? throw new InvalidOperationException("The interface has no root.");

    /// <summary>Pixels of the screen in one unit of the interface.</summary>
    public static float GetCanvasScalerFactor() => Root.Scaler.ScaleFactor;

    public static float GetCanvasScalerMatch() => Root.Scaler.MatchHeight;

    public static Vec2 GetMousePosInUI(Vec2 mousePos) => mousePos / GetCanvasScalerFactor();

    public static Vec2 WorldPositionToUI(Camera mainCamera, Vec3 pos)
    {
        Vec3 view = mainCamera.WorldToViewport(pos);
        return GetViewPointPos(new Vec2(view.X, view.Y));
    }

    public static Vec2 WorldPositionToUI(Vec3 pos) => WorldPositionToUI(Root.m_UICamera, pos);

    /// <param name="viewPoint">0 to 1 across and up the screen.</param>
    public static Vec2 GetViewPointPos(Vec2 viewPoint) => GetMousePosInUI(new Vec2(viewPoint.X * Screen.Width, viewPoint.Y * Screen.Height));

    /// <summary>Where the battle camera shows a point; zero without one.</summary>
    public static Vec3 WorldToScreenPoint(Vec3 canvasPosition)
    {
        Vec2 uiPosition = BattleView.Camera.MainCamera is { } camera ? WorldPositionToUI(camera, canvasPosition) : Vec2.Zero;
        return new Vec3(uiPosition.X, uiPosition.Y, 0);
    }

    /// <param name="raycaster">A canvas, or another component on its object.</param>
    /// <param name="data">The pointer below which it looks.</param>
    public static void GraphicRaycaster(Component raycaster, Pointer data)
    {
        m_GraphicRaycasterHitList.Clear();
        raycaster.Object.Get<Canvas>()?.HitTestAll(data.Position, m_GraphicRaycasterHitList);
    }

    public static List<SceneObject> GetGraphicRaycasterHitList() => m_GraphicRaycasterHitList;

    /// <summary>What the link under the pointer names; empty when there is none.</summary>
    public static string GetLinkContent(Label? tmpText) => tmpText.Exists() && Input.Pointers is [var pointer, ..] ? tmpText.LinkAt(pointer.Position) ?? ""
        : "";

    /// <summary>Takes all callbacks off a part of the interface, and destroys it if asked.</summary>
    public static void DestroyUIObj(SceneObject? obj, bool isDestroy)
    {
        if (!obj.Exists())
            return;
        foreach (Component component in obj.GetAll(typeof(Component), includeChildren: true, includeInactive: true))
            ClearCallbacks(component);
        if (isDestroy)
            obj.Destroy();
    }

    /// <summary>Stops the tweens of a target where they are.</summary>
    public static void KillTween(object? data)
    {
        if (data != null)
            Tweens.Stop(data);
    }

    /// <summary>Switches the finishing of the main camera's picture; only the high quality has the vignette.</summary>
    public static void SetHighPostQuality(bool enabled, bool isHigh)
    {
        SceneObject? camera = World.MainCamera?.Object ?? World.FindByTag("MainCamera");
        camera?.Get<PostProcessing>()?.Enabled = enabled;
        if (camera?.Get<PostProcessingVolume>() is not { } area)
            return;
        area.Enabled = enabled;
        if (enabled)
            area.Profile?.Find("vignette")?.Enabled = isHigh;
    }

    /// <summary>Lets only the areas of one layer finish a camera's picture.</summary>
    public static void SetPostProcessLayer(PostProcessing? layer, string name)
    {
        if (layer.Exists())
            layer.VolumeMask = Layers.GetMask(name);
    }

    /// <summary>Our scenes are lit as they are drawn, so there is no baked light to remove.</summary>
    public static void ClearSceneLightmap() { }

    /// <summary>Destroys the clips that were put over an object's own; a set from the content stays.</summary>
    public static void DestroyAniController(SceneObject? obj) => (obj?.Get<Animator>()?.States as AnimationStateSetOverride)?.Destroy();

    /// <summary>The offsets of a camera shake, each roughly opposite the one before; the last is zero.</summary>
    /// <param name="duration">Seconds.</param>
    /// <param name="strength">How far it goes along each axis.</param>
    /// <param name="vibrato">Offsets in a second.</param>
    /// <param name="randomness">Degrees by which they stray.</param>
    /// <param name="fadeOut">They grow smaller.</param>
    public static Vec3[] CaculateShakeKeys(float duration, Vec3 strength, int vibrato = 10, float randomness = 90, bool fadeOut = true)
    {
        const int maxKeys = 10_000;
        var keys = new Vec3[Math.Clamp((int)(vibrato * duration), 2, maxKeys)];
        float magnitude = strength.Length, step = magnitude / keys.Length, angle = RandomSource.Float(0, 360);
        for (int i = 0; i < keys.Length - 1; i++)
        {
            if (i > 0)
                angle += RandomSource.Float(-randomness, randomness) - 180;
            Quat rotation = Quat.FromEuler(new Vec3(0, RandomSource.Float(-randomness, randomness), 0));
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

    /// <summary>Plays a packaged film on an object.</summary>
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

    private static void ClearCallbacks(Component component)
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
                mask.Object.Get<Image>()?.Sprite = null;
                break;
            case ICallbackHolder widget:
                widget.Clear();
                break;
        }
    }
}
