using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;

namespace Frameward.App.DebugViews;

/// <summary>Draws a wireframe box in the scene.</summary>
public sealed class AttackBoxDrawer : Component
{
    public Vec3 center;
    public Vec3 size;
    public Color color;

    protected override void OnDebugUi() => DebugDraw.Box(center, size, color);
}

/// <summary>Draws the recent path of the object that this component is attached to.</summary>
public sealed class TrackMovePoint : Component
{
    private const float MinPointDistance = 1e-5f;

    private static readonly Color LineColor = new(0, 1, 0, 1), PointColor = new(1, 0, 0, 1);

    /// <summary>The maximum number of points in the path.</summary>
    public int pointCount;
    public Vec3 offset;
    public float radius;

    private readonly List<Vec3> list = []; // oldest first

    protected override void OnUpdate()
    {
        Vec3 position = SceneObject.WorldPosition;
        if (pointCount < 1 || list is [.., var last] && (last - position).Length < MinPointDistance)
            return;
        list.Add(position);
        list.RemoveRange(0, Math.Max(list.Count - pointCount, 0));
    }

    protected override void OnDebugUi()
    {
        for (int i = 0; i < list.Count - 1; i++)
        {
            DebugDraw.Line(list[i] + offset, list[i + 1] + offset, LineColor);
            DebugDraw.Sphere(list[i] + offset, radius, PointColor);
        }
    }
}

/// <summary>Draws the hurtboxes of all units and the hitboxes of recent attacks.</summary>
public sealed class HitBoxOverlay : Component
{
    /// <summary>The time in ms for which a hitbox stays visible. The attack itself lasts only one logic step.</summary>
    private const int AttackBoxDisplayDurationMs = 200;

    private readonly List<(FBox3 Box, int Time, bool IsProjectile)> _attackBoxes = [];
    private readonly List<BattleActor> _actorBuffer = [];
    private readonly List<AttackBoxDrawer> _drawers = [];
    private int _usedDrawerCount;

    /// <summary>The active overlay, or null if hitboxes are not displayed.</summary>
    public static HitBoxOverlay? Current { get; private set; }

    private static int BattleTimeMs => BTimerManager.Instance.BTime;

    public void AddAttackBox(in FBox3 box, bool isProjectile) => _attackBoxes.Add((box, BattleTimeMs, isProjectile));

    protected override void OnEnable() => Current = this;

    protected override void OnDisable()
    {
        Current = null;
        _attackBoxes.Clear();
    }

    protected override void OnLateUpdate()
    {
        _usedDrawerCount = 0;
        _actorBuffer.Clear();
        BattleMain.Instance.BattleScene?.GetAllActor(_actorBuffer);
        foreach (var actor in _actorBuffer)
            if (actor.IsAlive())
                DrawBox(actor.GetWorldHurtBox(), actor is BattleHero ? Palette.Aqua : Palette.Venom, 0.7f);

        _attackBoxes.RemoveAll(static attack => BattleTimeMs - attack.Time > (attack.IsProjectile ? 0 : AttackBoxDisplayDurationMs));
        foreach (var (box, time, _) in _attackBoxes)
            DrawBox(box, time == BattleTimeMs ? Color.White : Palette.Gold, 1 - 0.5f * (BattleTimeMs - time) / AttackBoxDisplayDurationMs);

        for (int i = 0; i < _drawers.Count; i++)
            _drawers[i].SceneObject.Active = i < _usedDrawerCount;
    }

    private void DrawBox(in FBox3 box, Color color, float alpha)
    {
        if (!box.IsValid)
            return;
        if (_usedDrawerCount == _drawers.Count)
            _drawers.Add(new SceneObject("Box", SceneObject).Add<AttackBoxDrawer>());
        var drawer = _drawers[_usedDrawerCount++];
        (drawer.center, drawer.size, drawer.color) = (box.GetCenter().vector3, box.GetSize().vector3, color with { A = alpha });
    }
}
