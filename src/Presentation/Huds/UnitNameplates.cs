using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Battle.View.Huds;

namespace Frameward.Presentation.Huds;

/// <summary>Manages the nameplates above units and the labels of dropped items. Each nameplate is a column of HUD elements.</summary>
/// <param name="layer">The layout object. Its child "Elements" contains the templates of the HUD elements, ordered from top to bottom.</param>
internal sealed class UnitNameplates(SceneObject layer)
{
    private readonly SceneObject _hudElementTemplates = layer.GetOrAddChild("Elements");
    private readonly List<FollowTarget> _droppedItemLabels = [];
    private readonly List<Rect> _labelAreaBuffer = [];

    /// <summary>The banner that announces a boss. The nameplates of bosses are hidden while the banner is visible.</summary>
    public BossWarning? Warning { get; set; }

    /// <summary>Adds a HUD element to a unit's nameplate. The element is initially hidden.</summary>
    public SceneObject AddHudElement(UnitHudManager manager, string name)
    {
        if (!manager.HudRoot.Exists())
        {
            manager.HudRoot = layer.GetOrAddChild("Plate").Copy();
            manager.HudRoot.Active = manager.IsShow;
            var positioner = manager.HudRoot.Add<NameplatePositioner>();
            (positioner.HudManager, positioner.Nameplates) = (manager, this);
        }
        var element = _hudElementTemplates.GetOrAddChild(name).Clone();
        element.Active = false;
        element.SetParent(manager.HudRoot, index: manager.HudRoot.Children.Count(other => GetHudElementOrder(other.Name) < GetHudElementOrder(name)));
        return element;
    }

    /// <summary>Adds a label for a dropped item.</summary>
    public FollowTarget AddDroppedItemLabel()
    {
        _droppedItemLabels.RemoveAll(static name => !name.IsAlive);
        _droppedItemLabels.Add(layer.GetOrAddChild("Drop").Copy().GetOrAdd<FollowTarget>());
        return _droppedItemLabels[^1];
    }

    /// <summary>Moves the labels of dropped items upwards until they no longer overlap.</summary>
    public void StackDroppedItemLabels()
    {
        _labelAreaBuffer.Clear();
        foreach (var name in _droppedItemLabels)
        {
            if (!name.EnabledInScene || !name.Target.Exists() || BattleUiHelper.WorldToUi(name.Target.WorldPosition + name.Offset) is not { } screenPosition)
                continue;
            Vec2 size = name.SceneObject.GetOrAdd<Label>().PreferredSize;
            var area = new Rect(screenPosition.X - size.X / 2, screenPosition.Y, size.X, size.Y);
            while (_labelAreaBuffer.FindOverlappingArea(area) is { } other)
                area = area with { Y = other.Top };
            _labelAreaBuffer.Add(area);
            name.Box.Offset = new Vec2(0, area.Y - screenPosition.Y);
        }
    }

    /// <summary>Adds team markers to the nameplates of all living heroes in PvP battles.</summary>
    public void UpdateTeamMarkers()
    {
        const string MarkerName = "Side";
        foreach (var hero in BattleUiHelper.Scene?.GetAllHeros() ?? [])
        {
            hero.HudManager.HudRoot?.Find(MarkerName)?.DestroyNow();
            if (!ClientPlayer.IsPvp || !hero.IsAlive())
                continue;
            var marker = AddHudElement(hero.HudManager, MarkerName);
            marker.GetOrAddChild<Polygon>("Fill").Color = HpBar.IsAlly(hero) ? HpBar.AllyColor : Palette.Crimson;
            marker.Active = true;
        }
    }

    private int GetHudElementOrder(string name) => _hudElementTemplates.Children.TakeWhile(pattern => pattern.Name != name).Count();

    /// <summary>Positions a nameplate above its unit. The height is smoothed, so that the nameplate does not follow every head movement.</summary>
    private sealed class NameplatePositioner : Component
    {
        private const float HeightSmoothingRate = 8;

        /// <summary>
        /// The minimum height of the nameplate above the unit's position, as a fraction of the model's height. It keeps the nameplate from dropping to the
        /// floor when the unit is lying down.
        /// </summary>
        private const float MinHeightFraction = 0.85f;

        private float? _smoothedHeight;

        /// <summary>Keeps the nameplate at the unit's screen position. Hides the nameplate if no target is set.</summary>
        private FollowTarget _follower = null!;

        public UnitHudManager HudManager { get; set; } = null!;
        public UnitNameplates Nameplates { get; set; } = null!;

        protected override void OnCreate() => _follower = SceneObject.GetOrAdd<FollowTarget>();

        protected override void OnLateUpdate()
        {
            var unit = HudManager.m_Owner;
            bool isHidden = unit is BattleMonster monster
                && (!unit.IsAlive() || monster.monsterType == MONSTER_TYPE.Boss && Nameplates.Warning is { IsShown: true });
            _follower.Target = !isHidden && BattleUiHelper.IsInVisibleLayer(unit) && unit.Avatar.m_RootTransform is { ActiveInScene: true } modelRoot
                ? modelRoot
                : null;
            if (_follower.Target is not { } root)
                return;
            float head = (HudManager.m_FollowTrans.Exists() ? HudManager.m_FollowTrans.WorldPosition
                : BattleUiHelper.GetHeadPosition(unit.Avatar.m_ModelObj, root)).Y - root.WorldPosition.Y;
            head = MathF.Max(head, MinHeightFraction * unit.Avatar.m_ModelObj?.Get<ModelInstance>()?.Height ?? 0);
            _smoothedHeight = float.Lerp(head, _smoothedHeight ?? head, MathF.Exp(-HeightSmoothingRate * Clock.DeltaTime));
            float maxHeight = HudManager.m_HudMaxY != 0 ? HudManager.m_HudMaxY : BattleUiHelper.Global.hudMaxY;
            float maxOffset = maxHeight > 0 ? unit.CurScene.Room.Position.Y + maxHeight - root.WorldPosition.Y : float.PositiveInfinity;
            _follower.Offset = new Vec3(0, MathF.Min(_smoothedHeight.Value, maxOffset), 0);
        }
    }
}

/// <summary>The name label of a dropped item.</summary>
internal sealed class DroppedItemLabel(UnitNameplates plates) : DropHud
{
    private readonly FollowTarget _follower = plates.AddDroppedItemLabel();

    public override void Create(SceneObject transform) => _follower.Target = transform;

    public override void SetDropName(string? text, Color color)
    {
        var label = _follower.SceneObject.GetOrAdd<Label>();
        (label.Text, label.Color) = (text ?? "", color);
    }

    public override void SetPosY(float y) => _follower.Offset = new Vec3(0, y, 0);

    public override void Dispose() => _follower.SceneObject.Destroy();
}
