using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Battle.View.Huds;

namespace Frameward.Presentation.Huds;

/// <summary>The part of the interface that floats over units and drops. Each unit has a plate, on which its elements stand in a column.</summary>
/// <param name="layer">Holds the plates, and below "Elements" one pattern for each element, in their order from the top.</param>
internal sealed class Plates(SceneObject layer)
{
    private readonly SceneObject _elements = layer.Part("Elements");
    private readonly List<FollowTarget> _drops = [];
    private readonly List<Rect> _taken = [];

    /// <summary>While it names a boss, the boss bears no name of its own: the two would lie over each other.</summary>
    public BossWarning? Warning { get; set; }

    /// <summary>A new, hidden element over a unit.</summary>
    public SceneObject Add(UnitHudManager manager, string name)
    {
        if (!manager.Plate.Exists())
        {
            manager.Plate = layer.Part("Plate").Copy();
            manager.Plate.Active = manager.IsShow;
            var place = manager.Plate.Add<OverHead>();
            (place.Manager, place.Plates) = (manager, this);
        }
        var element = _elements.Part(name).Clone();
        element.Active = false;
        element.SetParent(manager.Plate, index: manager.Plate.Children.Count(other => Rank(other.Name) < Rank(name)));
        return element;
    }

    /// <summary>The name of a thing on the floor. Each keeps clear of those that lay there before.</summary>
    public FollowTarget AddDrop()
    {
        _drops.RemoveAll(static name => !name.IsAlive);
        _drops.Add(layer.Part("Drop").Copy().GetOrAdd<FollowTarget>());
        return _drops[^1];
    }

    /// <summary>Things fall on one spot: their names stand on each other there.</summary>
    public void PileNames()
    {
        _taken.Clear();
        foreach (var name in _drops)
        {
            if (!name.EnabledInScene || !name.Target.Exists() || Showing.OnScreen(name.Target.WorldPosition + name.Offset) is not { } at)
                continue;
            Vec2 size = name.Object.GetOrAdd<Label>().PreferredSize;
            var area = new Rect(at.X - size.X / 2, at.Y, size.X, size.Y);
            while (_taken.FirstMet(area) is { } other)
                area = area with { Y = other.Top };
            _taken.Add(area);
            name.Box.Offset = new Vec2(0, area.Y - at.Y);
        }
    }

    /// <summary>Marks each living hero of a duel with its side.</summary>
    public void MarkSides()
    {
        const string Mark = "Side";
        foreach (var hero in Showing.Scene?.GetAllHeros() ?? [])
        {
            hero.HudManager.Plate?.Find(Mark)?.DestroyNow();
            if (!ClientPlayer.IsPvp || !hero.IsAlive())
                continue;
            var mark = Add(hero.HudManager, Mark);
            mark.Part<Polygon>("Fill").Color = HpBar.IsOwnSide(hero) ? HpBar.Friendly : Palette.Crimson;
            mark.Active = true;
        }
    }

    private int Rank(string name) => _elements.Children.TakeWhile(pattern => pattern.Name != name).Count();

    /// <summary>Keeps a plate straight over its unit, at a height that follows the head without its every nod.</summary>
    private sealed class OverHead : Component
    {
        private const float Pace = 8;

        /// <summary>The share of a figure's height that it stays above, or it would sink into one that lies.</summary>
        private const float Lowest = 0.85f;

        private float? _height;

        /// <summary>It is there from the start, since it hides a plate that has no place yet.</summary>
        private FollowTarget _follow = null!;

        public UnitHudManager Manager { get; set; } = null!;
        public Plates Plates { get; set; } = null!;

        protected override void OnCreate() => _follow = Object.GetOrAdd<FollowTarget>();

        protected override void OnLateUpdate()
        {
            var unit = Manager.m_Owner;
            bool isBare = unit is BattleMonster monster
                && (!unit.IsAlive() || monster.monsterType == MONSTER_TYPE.Boss && Plates.Warning is { IsShown: true });
            _follow.Target = !isBare && Showing.IsInSight(unit) && unit.Avatar.m_RootTransform is { ActiveInScene: true } standing ? standing : null;
            if (_follow.Target is not { } root)
                return;
            float head = (Manager.m_FollowTrans.Exists() ? Manager.m_FollowTrans.WorldPosition : Showing.HeadOf(unit.Avatar.m_ModelObj, root)).Y - root.WorldPosition.Y;
            head = MathF.Max(head, Lowest * unit.Avatar.m_ModelObj?.Get<ModelInstance>()?.Height ?? 0);
            _height = float.Lerp(head, _height ?? head, MathF.Exp(-Pace * Clock.DeltaTime));
            float most = Manager.m_HudMaxY != 0 ? Manager.m_HudMaxY : Showing.Global.hudMaxY;
            float room = most > 0 ? unit.CurScene.Room.Position.Y + most - root.WorldPosition.Y : float.PositiveInfinity;
            _follow.Offset = new Vec3(0, MathF.Min(_height.Value, room), 0);
        }
    }
}

/// <summary>The name over something that lies on the floor.</summary>
internal sealed class DropLabel(Plates plates) : DropHud
{
    private readonly FollowTarget _place = plates.AddDrop();

    public override void Create(SceneObject transform) => _place.Target = transform;

    public override void SetDropName(string? text, Color color)
    {
        var label = _place.Object.GetOrAdd<Label>();
        (label.Text, label.Color) = (text ?? "", color);
    }

    public override void SetPosY(float y) => _place.Offset = new Vec3(0, y, 0);

    public override void Dispose() => _place.Object.Destroy();
}
