using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Battle.View.Huds;

namespace Frameward.Presentation.Huds;

/// <summary>The part of the interface that floats over units and drops. Each unit has a plate, on which its elements stand in a column.</summary>
/// <param name="layer">Holds the plates, and below "Elements" one pattern for each element, in their order from the top.</param>
internal sealed class Plates(SceneObject layer)
{
    private readonly SceneObject _elements = layer.Part("Elements");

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

    public SceneObject AddDrop() => layer.Part("Drop").Copy();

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
            mark.Part<Figure>("Fill").Color = HpBar.IsOwnSide(hero) ? HpBar.Friendly : Palette.Crimson;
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

        public UnitHudManager Manager { get; set; } = null!;
        public Plates Plates { get; set; } = null!;

        protected override void EachLateFrame()
        {
            var (unit, follow) = (Manager.m_Owner, Object.GetOrAdd<FollowPoint>());
            bool isBare = unit is BattleMonster monster
                && (!unit.IsAlive() || monster.monsterType == MONSTER_TYPE.Boss && Plates.Warning is { IsShown: true });
            follow.Target = !isBare && Showing.IsInSight(unit) && unit.Avatar.m_RootTransform is { ActiveInScene: true } standing ? standing : null;
            if (follow.Target is not { } root)
                return;
            float head = (Manager.m_FollowTrans.Exists() ? Manager.m_FollowTrans.WorldAt : Showing.HeadOf(unit.Avatar.m_ModelObj, root)).Y - root.WorldAt.Y;
            head = MathF.Max(head, Lowest * unit.Avatar.m_ModelObj?.Get<ModelView>()?.Height ?? 0);
            _height = float.Lerp(head, _height ?? head, MathF.Exp(-Pace * Clock.Delta));
            float most = Manager.m_HudMaxY != 0 ? Manager.m_HudMaxY : Showing.Global.hudMaxY;
            float room = most > 0 ? unit.CurScene.Room.Position.Y + most - root.WorldAt.Y : float.PositiveInfinity;
            follow.Offset = new Vec3(0, MathF.Min(_height.Value, room), 0);
        }
    }
}

/// <summary>The name over something that lies on the floor.</summary>
internal sealed class DropLabel(Plates plates) : DropHud
{
    private readonly SceneObject _node = plates.AddDrop();

    public override void Create(SceneObject transform) => _node.GetOrAdd<FollowPoint>().Target = transform;

    public override void SetDropName(string? text, Tint color)
    {
        var label = _node.GetOrAdd<Label>();
        (label.Text, label.Color) = (text ?? "", color);
    }

    public override void SetPosY(float y) => _node.GetOrAdd<FollowPoint>().Offset = new Vec3(0, y, 0);

    public override void Dispose() => _node.Destroy();
}
