/*
 * Keeps one pooled arrow per added unit and shows it while that unit is a living enemy, in sight
 * by the layer check, and outside the screen rectangle. Add prepares the marker's content once;
 * Update then moves, shows or hides it and recycles it when the unit no longer exists.
 */
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Monsters;

namespace Frameward.Presentation.Ornament;

/// <summary>Arrows at the edge of the screen, one towards each enemy that is beyond it.</summary>
internal sealed class EnemyMarkers(SceneObject layer, UI_LevelProgress rooms)
{
    private const float Margin = 22;

    private readonly List<(BattleUnit Unit, SceneObject Node)> _markers = [];
    private readonly Stack<SceneObject> _spare = [];

    public void Add(BattleUnit unit)
    {
        // Adding a unit again replaces its marker, so an entity id has at most one.
        Remove(unit.EntityIndex);
        var node = _spare.TryPop(out var spare) ? spare : layer.Part("Marker").Clone(layer);
        var boss = unit is BattleMonster { monsterType: MONSTER_TYPE.Boss } monster ? monster.monsterData.config : null;
        bool namesRoom = boss != null && Showing.Global.sceneRoomShowTypes.AsSpan().Contains((int)BattleMain.Instance.GetLevelType());
        // Face, picture and room are set for ordinary units too, because a reused node still
        // carries its previous content.
        node.Part("Face").Active = boss != null;
        node.Part<Image>("Face/Picture").Show(Showing.MonsterIcon(boss?.monsterIcon));
        node.Part<Label>("Face/Room").Show(namesRoom && rooms.IndexOf(unit.CurScene.ID) is >= 0 and var room ? (room + 1).ToString() : null);
        _markers.Add((unit, node));
    }

    public void Remove(int entityId)
    {
        for (int i = _markers.Count - 1; i >= 0; i--)
            if (_markers[i].Unit.EntityIndex == entityId)
                RemoveAt(i);
    }

    public void Update()
    {
        for (int i = _markers.Count - 1; i >= 0; i--)
        {
            var (unit, node) = _markers[i];
            // A dead unit that still exists only has its marker hidden; the marker is given up
            // once the unit or its root is gone.
            if (unit.IsExist() && unit.Avatar.m_RootTransform is { } root)
                node.Active = IsToBeFound(unit) && Showing.OnScreen(root.WorldPosition + Vec3.Up) is { } at && PointTo(node, at);
            else
                RemoveAt(i);
        }
    }

    /// <summary>Sides and layers change: whoever was no danger at its birth can be one now.</summary>
    private static bool IsToBeFound(BattleUnit unit) => unit.IsAlive() && unit.IsEnemy(Showing.Scene?.MainActor) && Showing.IsInSight(unit);

    /// <summary>False for a place on the screen.</summary>
    private static bool PointTo(SceneObject marker, Vec2 at)
    {
        Vec2 size = Showing.ScreenSize;
        if (new Rect(0, 0, size.X, size.Y).Contains(at))
            return false;
        // On a 1280 by 720 screen, a target at (1500, 360) puts the marker at (1258, 360). The
        // direction is (1, 0), so the arrow turns to 0 degrees and the face sits 34 units to the
        // left, inwards.
        var edge = new Vec2(MathF.Max(Margin, MathF.Min(at.X, size.X - Margin)), MathF.Max(Margin, MathF.Min(at.Y, size.Y - Margin)));
        Vec2 outward = (at - edge).Normalized;
        marker.Position = new Vec3(edge.X, edge.Y, 0);
        marker.Part("Arrow").EulerAngles = new Vec3(0, 0, float.RadiansToDegrees(MathF.Atan2(outward.Y, outward.X)));
        marker.Part("Face").Position = new Vec3(outward.X, outward.Y, 0) * -34;
        return true;
    }

    private void RemoveAt(int index)
    {
        // Hidden before pooling, so an unused marker does not stay on screen.
        _markers[index].Node.Active = false;
        _spare.Push(_markers[index].Node);
        _markers.RemoveAt(index);
    }
}
