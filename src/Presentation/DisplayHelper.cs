using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Scene;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.View;
using Frameward.Game.Config;
using Frameward.Game.Shell.Resources;

namespace Frameward.Presentation;

/// <summary>What all displays of a battle ask for: constants, icons, the parts of a layout and places on the screen.</summary>
internal static class DisplayHelper
{
    public static BattleGlobalConfig Global => DataManager.GetContainer<BattleGlobalsConfig>().Global;

    public static BattleScene? Scene => BattleMain.Instance.BattleScene;

    /// <summary>The size of the screen in units of the interface.</summary>
    public static Vec2 ScreenSize => UIRoot.Instance == null ? Vec2.Zero : GameUtil.GetViewPointPos(new Vec2(1, 1));

    public static Sprite? LoadIcon(string atlas, string? name) => string.IsNullOrEmpty(name) ? null : ResourcesManager.Instance.LoadAtlasIcon(atlas, name);

    public static Sprite? LoadBuffIcon(string? name) => LoadIcon(ResourceDefine.ATLAS_BUFF_ICON, name);

    public static Sprite? LoadFloatIcon(string? name) => LoadIcon(ResourceDefine.ATLAS_BATTLE_FLOAT, name);

    public static Sprite? LoadMonsterIcon(string? name) => LoadIcon(ResourceDefine.ATLAS_MONSTER_ICON, name);

    public static float GetFraction(float current, float max) => max < 1 ? 0 : Math.Clamp(current / max, 0, 1);

    /// <summary>Where a point of the world is in the interface, from its lower left corner; null behind the camera or without one.</summary>
    public static Vec2? WorldToUi(Vec3 world) =>
        UIRoot.Instance != null && BattleView.Camera.MainCamera is { } camera && camera.WorldToViewport(world).Z > 0 ? GameUtil.WorldPositionToUI(camera, world)
            : null;

    /// <summary>The first of these areas on which another one would lie.</summary>
    public static Rect? FindOverlap(this List<Rect> areas, Rect area)
    {
        foreach (var other in areas)
            if (area.X < other.Right && other.X < area.Right && area.Y < other.Top && other.Y < area.Top)
                return other;
        return null;
    }

    /// <summary>In a room with two layers the player sees only what is in that of his hero.</summary>
    public static bool IsInSight(BattleUnit unit) => Scene?.IsInSight(unit) != false;

    /// <summary>The point over a model's head. Asking for it does not compute a pose: the one last drawn is near enough.</summary>
    public static Vec3 GetHeadPosition(SceneObject? model, SceneObject root) =>
        model?.Find("Node_Head")?.WorldPosition ?? root.WorldPosition + new Vec3(0, 2, 0);

    /// <summary>A child of a layout. One that the layout lacks is made empty: displays are called within logic steps and must not throw.</summary>
    public static SceneObject GetPart(this SceneObject layout, string path) => layout.Find(path) ?? new SceneObject(path, layout);

    public static T GetPart<T>(this SceneObject layout, string path) where T : Component => layout.GetPart(path).GetOrAdd<T>();

    /// <summary>Shows a sprite; without one the picture takes no room.</summary>
    public static void Show(this Image image, Sprite? sprite)
    {
        image.Sprite = sprite;
        image.Object.Active = sprite != null;
    }

    /// <summary>Shows a text; without one the label takes no room.</summary>
    public static void Show(this Label label, string? text)
    {
        label.Text = text ?? "";
        label.Object.Active = label.Text != "";
    }

    public static void SetGradient(this Image image, Color topColor, Color bottomColor) => (image.Color, image.BottomColor) = (topColor, bottomColor);

    /// <summary>A visible copy of a pattern, which its layout keeps switched off beside the copies.</summary>
    public static SceneObject Copy(this SceneObject template, SceneObject? parent = null)
    {
        var copy = template.Clone(parent ?? template.Parent);
        copy.Active = true;
        return copy;
    }
}
