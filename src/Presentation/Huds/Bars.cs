using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.View;
using Frameward.Game.Battle.View.Huds;

namespace Frameward.Presentation.Huds;

/// <summary>Shows the health of a unit. The bar of the local hero is hidden.</summary>
internal sealed class HpBar(SceneObject node, BattleUnit unit) : UnitHpHud(node)
{
    public static readonly Color AllyColor = Color.FromRgb(0x50AAFF);

    private const int Enemy = 0, LocalPlayer = 1, Friend = 2, DisplayDurationMs = 3000;

    private readonly Image _fill = node.GetOrAddChild<Image>("Fill");
    private int _msSinceShown;

    /// <summary>Returns whether a hero is on the local player's team. For spectators, this is the team of the followed hero.</summary>
    public static bool IsAlly(BattleHero hero) =>
        ((BattleActor?)BattleUiHelper.Scene?.MainActor ?? BattleView.Followed) is not { } viewedHero || hero == viewedHero || hero.IsFriend(viewedHero);

    public override void SetColor(int color) => (_fill.Color, _fill.BottomColor) = color switch
    {
        LocalPlayer => (Color.FromRgb(0x7EEC96), Color.FromRgb(0x249E7A)),
        Friend => (Palette.Aqua, AllyColor),
        _ => (Palette.Peach, Palette.Crimson),
    };

    public override void SetProgress(int cur, int max)
    {
        float fraction = BattleUiHelper.GetFraction(cur, max);
        if (fraction == _fill.FillAmount)
            return;
        _fill.FillAmount = fraction;
        SetActive(true);
    }

    public override void SetActive(bool active)
    {
        base.SetActive(active);
        _msSinceShown = 0;
    }

    public override void UpdateGraphic(int delta)
    {
        if (unit is BattleHero hero)
        {
            _fill.FillAmount = BattleUiHelper.GetFraction(hero.Attr.HP, hero.Attr.GetMaxHp());
            SetColor(IsAlly(hero) ? Friend : Enemy);
            SetActive(!hero.IsMainActor() && hero.IsAlive() && hero.Avatar.IsShow);
        }
        else if (IsActive && m_IsAutoHide && (_msSinceShown += delta) >= DisplayDurationMs)
        {
            SetActive(false);
        }
    }
}

/// <summary>A progress bar for a skill, and the effect that is played when the progress is complete. A skill can have either of them, or both.</summary>
internal sealed class Gauge(SceneObject node, BattleUnit unit)
{
    private readonly Image _fill = node.GetOrAddChild<Image>("Fill");

    public void Set(int cur, int max) => _fill.SetFillImmediately(BattleUiHelper.GetFraction(cur, max));

    public void PlayCompletionEffect(string? effect)
    {
        if (!string.IsNullOrEmpty(effect))
            BattleView.Effects.SpawnEffect(effect, unit.Avatar.m_RootTransform, false, 0);
    }
}

/// <summary>Shows the cast progress of a skill.</summary>
internal sealed class CastBar(SceneObject node, BattleUnit unit) : UnitSkillSingHud(node)
{
    private readonly Gauge _gauge = new(node, unit);

    public override void SetProgress(int cur, int max) => _gauge.Set(cur, max);
    public override void PlayEff(string? effect) => _gauge.PlayCompletionEffect(effect);
}

/// <summary>Shows the charge progress of a skill.</summary>
internal sealed class ChargeBar(SceneObject node, BattleUnit unit) : UnitSkillChargeHud(node)
{
    private readonly Gauge _gauge = new(node, unit);

    public override void SetProgress(int cur, int max) => _gauge.Set(cur, max);
    public override void PlayEff(string? effect) => _gauge.PlayCompletionEffect(effect);
}

/// <summary>Shows the remaining time of a channelled skill.</summary>
internal sealed class ChannelBar(SceneObject node) : UnitHud(node)
{
    public override void SetProgress(int cur, int max) => Node.GetOrAddChild<Image>("Fill").SetFillImmediately(BattleUiHelper.GetFraction(cur, max));
}

/// <summary>Shows a bar that fills up until an enemy's attack hits.</summary>
internal sealed class AttackWarningBar(SceneObject node) : UnitWarnChargeHud(node)
{
    public override void SetProgress(int cur, int max) => Node.GetOrAddChild<Image>("Fill").SetFillImmediately(BattleUiHelper.GetFraction(cur, max));
}

/// <summary>Shows a unit's energy as a thin bar.</summary>
internal sealed class EnergyBar(SceneObject node) : UnitEneryHud(node)
{
    public override void SetProgress(int cur, int max) => Node.GetOrAddChild<Image>("Fill").SetFillImmediately(BattleUiHelper.GetFraction(cur, max));
}

/// <summary>A progress bar that fills or empties at a constant rate.</summary>
internal sealed class TimedBar(Image fill)
{
    private float _value, _max;

    /// <summary>How much the value changes per ms. Negative values empty the bar.</summary>
    public float ChangePerMs { get; set; }

    public void Set(float value, float max)
    {
        (_value, _max) = (Math.Clamp(value, 0, MathF.Max(max, 0)), max);
        fill.SetFillImmediately(BattleUiHelper.GetFraction(_value, max));
    }

    public void Update(int delta) => Set(_value + ChangePerMs * delta, _max);
}

/// <summary>Shows text and a progress bar for a buff. The buff's battle script controls both.</summary>
internal sealed class BuffProgressBar(SceneObject node) : UnitBuffHud(node)
{
    private readonly TimedBar _bar = new(node.GetOrAddChild<Image>("Bar/Fill"));

    public override void SetText(string? text) => Node.GetOrAddChild<Label>("Text").Show(text);
    public override void SetProgress(int cur, int max) => _bar.Set(cur, max);
    public override void SetAutoHandle(bool isAuto, int step, int changeDirection) =>
        _bar.ChangePerMs = isAuto ? (changeDirection == 1 ? step : -step) / 1000f : 0;

    public override void UpdateGraphic(int delta)
    {
        if (IsActive)
            _bar.Update(delta);
    }
}

/// <summary>Warns that a status effect is building up or about to end.</summary>
internal sealed class StatusWarning(SceneObject node, BattleUnit unit) : UnitStatusWarnHud(node)
{
    private readonly TimedBar _bar = new(node.GetOrAddChild<Image>("Bar/Fill"));
    private SceneObject? _effect;

    public override void SetRunType(StatusWarnHudType type, int direction) => _bar.ChangePerMs = type != StatusWarnHudType.Time ? 0 : direction == 1 ? 1 : -1;
    public override void SetProgress(int cur, int max) => _bar.Set(cur, max);
    public override void SetTip(string? tip) => Node.GetOrAddChild<Label>("Text").Show(tip);
    public override void SetIcon(string? icon) => Node.GetOrAddChild<Image>("Icon").Show(BattleUiHelper.LoadBuffIcon(icon));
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
