using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Scene;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.View;
using Frameward.Game.Config;
using Frameward.Game.Shell.Resources;

namespace Frameward.Presentation;

/// <summary>What all displays of a battle ask for: constants, icons, the parts of a layout and places on the screen.</summary>
internal static class Showing
{
    public static BattleGlobalConfig Global => DataManager.GetContainer<BattleGlobalsConfig>().Global;

    public static BattleScene? Scene => BattleMain.Instance.BattleScene;

    /// <summary>The size of the screen in units of the interface.</summary>
    public static Vec2 ScreenSize => UIRoot.Instance == null ? Vec2.Zero : GameUtil.GetViewPointPos(new Vec2(1, 1));

    public static Sprite? Icon(string atlas, string? name) => string.IsNullOrEmpty(name) ? null : ResourcesManager.Instance.LoadAtlasIcon(atlas, name);

    public static Sprite? BuffIcon(string? name) => Icon(ResourceDefine.ATLAS_BUFF_ICON, name);

    public static Sprite? FloatIcon(string? name) => Icon(ResourceDefine.ATLAS_BATTLE_FLOAT, name);

    public static Sprite? MonsterIcon(string? name) => Icon(ResourceDefine.ATLAS_MONSTER_ICON, name);

    public static float Share(float current, float max) => max < 1 ? 0 : Math.Clamp(current / max, 0, 1);

    /// <summary>Where a point of the world is in the interface, from its lower left corner; null behind the camera or without one.</summary>
    public static Vec2? OnScreen(Vec3 world) =>
        UIRoot.Instance != null && BattleView.Camera.MainCamera is { } camera && camera.WorldToViewport(world).Z > 0 ? GameUtil.WorldPositionToUI(camera, world) : null;

    /// <summary>The first of these areas on which another one would lie.</summary>
    public static Rect? FirstMet(this List<Rect> areas, Rect area)
    {
        foreach (var other in areas)
            if (area.X < other.Right && other.X < area.Right && area.Y < other.Top && other.Y < area.Top)
                return other;
        return null;
    }

    /// <summary>In a room with two layers the player sees only what is in that of his hero.</summary>
    public static bool IsInSight(BattleUnit unit) => Scene?.IsInSight(unit) != false;

    /// <summary>The point over a model's head. Asking for it does not compute a pose: the one last drawn is near enough.</summary>
    public static Vec3 HeadOf(SceneObject? model, SceneObject root) => model?.Find("Node_Head")?.WorldPosition ?? root.WorldPosition + new Vec3(0, 2, 0);

    /// <summary>A child of a layout. One that the layout lacks is made empty: displays are called within logic steps and must not throw.</summary>
    public static SceneObject Part(this SceneObject layout, string path) => layout.Find(path) ?? new SceneObject(path, layout);

    public static T Part<T>(this SceneObject layout, string path) where T : Component => layout.Part(path).GetOrAdd<T>();

    /// <summary>Shows a sprite; without one the picture takes no room.</summary>
    public static void Show(this Image picture, Sprite? sprite)
    {
        picture.Sprite = sprite;
        picture.Object.Active = sprite != null;
    }

    /// <summary>Shows a text; without one the label takes no room.</summary>
    public static void Show(this Label label, string? text)
    {
        label.Text = text ?? "";
        label.Object.Active = label.Text != "";
    }

    public static void Shade(this Image picture, Color high, Color low) => (picture.Color, picture.BottomColor) = (high, low);

    /// <summary>A visible copy of a pattern, which its layout keeps switched off beside the copies.</summary>
    public static SceneObject Copy(this SceneObject pattern, SceneObject? parent = null)
    {
        var copy = pattern.Clone(parent ?? pattern.Parent);
        copy.Active = true;
        return copy;
    }
}
