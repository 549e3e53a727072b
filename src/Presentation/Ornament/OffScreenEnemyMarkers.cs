using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Monsters;

namespace Frameward.Presentation.Ornament;

/// <summary>Shows arrows at the edge of the screen that point to enemies outside the view.</summary>
internal sealed class OffScreenEnemyMarkers(SceneObject layer, UI_LevelProgress rooms)
{
    private const float Margin = 22;

    private readonly List<(BattleUnit Unit, SceneObject Node)> _markers = [];
    private readonly Stack<SceneObject> _nodePool = [];

    public void Add(BattleUnit unit)
    {
        Remove(unit.EntityIndex);
        var node = _nodePool.TryPop(out var spare) ? spare : layer.GetOrAddChild("Marker").Clone(layer);
        var boss = unit is BattleMonster { monsterType: MONSTER_TYPE.Boss } monster ? monster.monsterData.config : null;
        bool showsRoomNumber = boss != null && BattleUiHelper.Global.sceneRoomShowTypes.AsSpan().Contains((int)BattleMain.Instance.GetLevelType());
        node.GetOrAddChild("Face").Active = boss != null;
        node.GetOrAddChild<Image>("Face/Picture").Show(BattleUiHelper.LoadMonsterIcon(boss?.monsterIcon));
        node.GetOrAddChild<Label>("Face/Room").Show(showsRoomNumber && rooms.ReloadRoomsAndFindIndex(unit.CurScene.ID) is >= 0 and var room
            ? (room + 1).ToString()
            : null);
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
            if (unit.IsExist() && unit.Avatar.m_RootTransform is { } root)
                node.Active = IsLivingEnemyInVisibleLayer(unit) && BattleUiHelper.WorldToUi(root.WorldPosition + Vec3.Up) is { } screenPosition
                    && MoveToEdgeIfOffScreen(node, screenPosition);
            else
                RemoveAt(i);
        }
    }

    /// <summary>Returns whether a unit is a living enemy in a visible scene layer. Checked every frame, because units can change teams or layers.</summary>
    private static bool IsLivingEnemyInVisibleLayer(BattleUnit unit) => unit.IsAlive() && unit.IsEnemy(BattleUiHelper.Scene?.MainActor)
        && BattleUiHelper.IsInVisibleLayer(unit);

    /// <summary>Moves an arrow to the edge of the screen. Returns false if the enemy is visible and needs no arrow.</summary>
    private static bool MoveToEdgeIfOffScreen(SceneObject marker, Vec2 screenPosition)
    {
        Vec2 size = BattleUiHelper.ScreenSizeInUiUnits;
        if (new Rect(0, 0, size.X, size.Y).Contains(screenPosition))
            return false;
        var edge = new Vec2(MathF.Max(Margin, MathF.Min(screenPosition.X, size.X - Margin)), MathF.Max(Margin, MathF.Min(screenPosition.Y, size.Y - Margin)));
        Vec2 direction = (screenPosition - edge).Normalized;
        marker.Position = new Vec3(edge.X, edge.Y, 0);
        marker.GetOrAddChild("Arrow").EulerAngles = new Vec3(0, 0, float.RadiansToDegrees(MathF.Atan2(direction.Y, direction.X)));
        marker.GetOrAddChild("Face").Position = new Vec3(direction.X, direction.Y, 0) * -34;
        return true;
    }

    private void RemoveAt(int index)
    {
        _markers[index].Node.Active = false;
        _nodePool.Push(_markers[index].Node);
        _markers.RemoveAt(index);
    }
}
