using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Scene;
using Frameward.Game.Battle.Units;
using Frameward.Game.Config;
using Frameward.Game.Shell.Resources;

namespace Frameward.Presentation;

/// <summary>Helper methods for the battle UI: settings, icons, layout elements and screen positions.</summary>
internal static class BattleUiHelper
{
    public static BattleGlobalConfig Global => DataManager.GetContainer<BattleGlobalsConfig>().Global;

    public static BattleScene? Scene => BattleMain.Instance.BattleScene;

    /// <summary>Screen size in UI units.</summary>
    public static Vec2 ScreenSizeInUiUnits => UIRoot.Instance == null ? Vec2.Zero : GameUtil.GetViewPointPos(new Vec2(1, 1));

    public static Sprite? LoadIcon(string atlas, string? name) => string.IsNullOrEmpty(name) ? null : ResourcesManager.Instance.LoadAtlasIcon(atlas, name);

    public static Sprite? LoadBuffIcon(string? name) => LoadIcon(ResourceDefine.ATLAS_BUFF_ICON, name);

    public static Sprite? LoadFloatingTextIcon(string? name) => LoadIcon(ResourceDefine.ATLAS_BATTLE_FLOATING_TEXT, name);

    public static Sprite? LoadMonsterIcon(string? name) => LoadIcon(ResourceDefine.ATLAS_MONSTER_ICON, name);

    public static float GetFraction(float current, float max) => max < 1 ? 0 : Math.Clamp(current / max, 0, 1);

    /// <summary>
    /// Converts a world position to UI units, measured from the lower left corner. Returns null if the position is behind the camera or if there is no camera.
    /// During a cutscene, this is not the battle camera.
    /// </summary>
    public static Vec2? WorldToUi(Vec3 world) =>
        UIRoot.Instance != null && World.MainCamera is { } camera && camera.WorldToViewport(world).Z > 0 ? GameUtil.WorldPositionToUI(camera, world) : null;

    /// <summary>Returns the first area in the list that overlaps the given area, or null.</summary>
    public static Rect? FindOverlappingArea(this List<Rect> areas, Rect area)
    {
        foreach (var other in areas)
            if (area.X < other.Right && other.X < area.Right && area.Y < other.Top && other.Y < area.Top)
                return other;
        return null;
    }

    /// <summary>Returns whether a unit is in a scene layer that the local player can see.</summary>
    public static bool IsInVisibleLayer(BattleUnit unit) => Scene?.IsInVisibleLayer(unit) != false;

    /// <summary>Returns the position of a model's head in the last rendered pose. If the model has no head node, returns a point 2 m above the root.</summary>
    public static Vec3 GetHeadPosition(SceneObject? model, SceneObject root) =>
        model?.Find("Node_Head")?.WorldPosition ?? root.WorldPosition + new Vec3(0, 2, 0);

    /// <summary>
    /// Returns a child of a layout, and creates the child if it does not exist. A missing child must not cause an exception, because that would interrupt the
    /// logic step.
    /// </summary>
    public static SceneObject GetOrAddChild(this SceneObject layout, string path) => layout.Find(path) ?? new SceneObject(path, layout);

    public static T GetOrAddChild<T>(this SceneObject layout, string path) where T : Component => layout.GetOrAddChild(path).GetOrAdd<T>();

    /// <summary>Shows a sprite, or hides the image if the sprite is null.</summary>
    public static void Show(this Image image, Sprite? sprite)
    {
        image.Sprite = sprite;
        image.SceneObject.Active = sprite != null;
    }

    /// <summary>Sets the text of a label. Hides the label if the text is null or empty.</summary>
    public static void Show(this Label label, string? text)
    {
        label.Text = text ?? "";
        label.SceneObject.Active = label.Text != "";
    }

    public static void SetGradient(this Image image, Color topColor, Color bottomColor) => (image.Color, image.BottomColor) = (topColor, bottomColor);

    /// <summary>Creates a visible copy of a hidden template.</summary>
    public static SceneObject Copy(this SceneObject template, SceneObject? parent = null)
    {
        var copy = template.Clone(parent ?? template.Parent);
        copy.Active = true;
        return copy;
    }
}
