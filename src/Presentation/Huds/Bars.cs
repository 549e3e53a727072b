using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.View;
using Frameward.Game.Battle.View.Huds;

namespace Frameward.Presentation.Huds;

/// <summary>A unit's health. A monster's is told; a hero's is read, and shown over all but the player's own.</summary>
internal sealed class HpBar(SceneObject node, BattleUnit unit) : UnitHpHud(node)
{
    public static readonly Color Friendly = Color.FromRgb(0x50AAFF);

    private const int Hostile = 0, Own = 1, Friend = 2, Stays = 3000;

    private readonly Image _fill = node.Part<Image>("Fill");
    private int _sinceChange;

    /// <summary>Whether a hero fights for the player or, when the player only watches, beside the one whom the camera follows.</summary>
    public static bool IsOwnSide(BattleHero hero) =>
        ((BattleActor?)Showing.Scene?.MainActor ?? BattleView.Followed) is not { } own || hero == own || hero.IsFriend(own);

    public override void SetColor(int color) => (_fill.Color, _fill.BottomColor) = color switch
    {
        Own => (Color.FromRgb(0x7EEC96), Color.FromRgb(0x249E7A)),
        Friend => (Palette.Aqua, Friendly),
        _ => (Palette.Peach, Palette.Crimson),
    };

    public override void SetProgress(int cur, int max)
    {
        float share = Showing.Share(cur, max);
        if (share == _fill.FillAmount)
            return;
        (_fill.FillAmount, _sinceChange) = (share, 0);
        SetActive(true);
    }

    public override void UpdateGraphic(int delta)
    {
        if (unit is BattleHero hero)
        {
            _fill.FillAmount = Showing.Share(hero.Attr.HP, hero.Attr.GetMaxHp());
            SetColor(IsOwnSide(hero) ? Friend : Hostile);
            SetActive(!hero.IsMainActor() && hero.IsAlive() && hero.Avatar.IsShow);
        }
        else if (IsActive && m_IsAutoHide && (_sinceChange += delta) >= Stays)
        {
            SetActive(false);
        }
    }
}

/// <summary>A bar that plays an effect on its unit when it is full, once for each filling.</summary>
internal sealed class Gauge(SceneObject node, BattleUnit unit)
{
    private readonly Image _fill = node.Part<Image>("Fill");
    private bool _hasPlayed;

    public void Set(int cur, int max)
    {
        _fill.SetFillImmediately(Showing.Share(cur, max));
        _hasPlayed &= cur >= max;
    }

    public void Play(string? effect)
    {
        if (!_hasPlayed && !string.IsNullOrEmpty(effect))
            BattleView.Effects.SpawnEffect(effect, unit.Avatar.m_RootTransform, false, 0);
        _hasPlayed = true;
    }
}

/// <summary>How far a skill has been sung.</summary>
internal sealed class SingBar(SceneObject node, BattleUnit unit) : UnitSkillSingHud(node)
{
    private readonly Gauge _gauge = new(node, unit);

    public override void SetProgress(int cur, int max) => _gauge.Set(cur, max);
    public override void PlayEff(string? effect) => _gauge.Play(effect);
}

/// <summary>How long a skill has been held.</summary>
internal sealed class ChargeBar(SceneObject node, BattleUnit unit) : UnitSkillChargeHud(node)
{
    private readonly Gauge _gauge = new(node, unit);

    public override void SetProgress(int cur, int max) => _gauge.Set(cur, max);
    public override void PlayEff(string? effect) => _gauge.Play(effect);
}

/// <summary>What is left of a guided skill.</summary>
internal sealed class SpellBar(SceneObject node) : UnitHud(node)
{
    public override void SetProgress(int cur, int max) => Node.Part<Image>("Fill").SetFillImmediately(Showing.Share(cur, max));
}

/// <summary>How near an enemy's blow is.</summary>
internal sealed class WarnBar(SceneObject node) : UnitWarnChargeHud(node)
{
    public override void SetProgress(int cur, int max) => Node.Part<Image>("Fill").SetFillImmediately(Showing.Share(cur, max));
}

/// <summary>The thin bar by a unit's health.</summary>
internal sealed class EnergyBar(SceneObject node) : UnitEneryHud(node)
{
    public override void SetProgress(int cur, int max) => Node.Part<Image>("Fill").SetFillImmediately(Showing.Share(cur, max));
}

/// <summary>A bar that can go on by itself from the value that it was last told.</summary>
internal sealed class RunningBar(Image fill)
{
    private float _value, _max;

    /// <summary>Change in a millisecond.</summary>
    public float Pace { get; set; }

    public void Set(float value, float max)
    {
        (_value, _max) = (Math.Clamp(value, 0, MathF.Max(max, 0)), max);
        fill.SetFillImmediately(Showing.Share(_value, max));
    }

    public void Update(int delta) => Set(_value + Pace * delta, _max);
}

/// <summary>A text and a bar that a script fills.</summary>
internal sealed class ScriptBar(SceneObject node) : UnitBuffHud(node)
{
    private readonly RunningBar _bar = new(node.Part<Image>("Bar/Fill"));

    public override void SetText(string? text) => Node.Part<Label>("Text").Show(text);
    public override void SetProgress(int cur, int max) => _bar.Set(cur, max);
    public override void SetAutoHandle(bool isAuto, int step, int changeDirection) => _bar.Pace = isAuto ? (changeDirection == 1 ? step : -step) / 1000f : 0;

    public override void UpdateGraphic(int delta)
    {
        if (IsActive)
            _bar.Update(delta);
    }
}

/// <summary>Warns of a state that is building up or running out: icon, bar, text, and an effect on the unit.</summary>
internal sealed class StatusWarning(SceneObject node, BattleUnit unit) : UnitStatusWarnHud(node)
{
    private readonly RunningBar _bar = new(node.Part<Image>("Bar/Fill"));
    private SceneObject? _effect;

    public override void SetRunType(StatusWarnHudType type, int direction) => _bar.Pace = type != StatusWarnHudType.Time ? 0 : direction == 1 ? 1 : -1;
    public override void SetProgress(int cur, int max) => _bar.Set(cur, max);
    public override void SetTip(string? tip) => Node.Part<Label>("Text").Show(tip);
    public override void SetIcon(string? icon) => Node.Part<Image>("Icon").Show(Showing.BuffIcon(icon));
    public override void SetEffectActive(bool active) => _effect?.Active = active;
    public override void Dispose() => DestroyEffect();

    public override void SetEffect(string? effect)
    {
        DestroyEffect();
        if (!string.IsNullOrEmpty(effect))
            _effect = BattleView.Effects.SpawnEffect(effect, unit.Avatar.m_RootTransform, true, 0);
    }

    public override void DestroyEffect()
    {
        BattleView.Effects.Release(_effect);
        _effect = null;
    }

    public override void UpdateGraphic(int delta)
    {
        if (IsActive)
            _bar.Update(delta);
    }
}
