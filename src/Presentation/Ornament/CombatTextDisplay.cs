using System.Globalization;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.View;
using Frameward.Game.Config;

namespace Frameward.Presentation.Ornament;

/// <summary>Shows damage numbers and other floating text above units, and the combo counter.</summary>
internal sealed class CombatTextDisplay(SceneObject node, BossBars bosses) : BattleHudView
{
    private readonly FloatingTexts _floatingTexts = new(node.GetOrAddChild("Floating"));
    private readonly ComboCounter _comboCounter = new(node.GetOrAddChild("Combo"));

    public void SetVisible(bool shown) => node.Active = shown;

    /// <summary>Shows the hit count of the combo. The index of the first hit is 0.</summary>
    public override void Combo(int index) => _comboCounter.Show(index + 1);

    public void HideCombo() => _comboCounter.Hide();

    public override void AddHp(SceneObject? model, long value)
    {
        foreach (var hero in BattleUiHelper.Scene?.GetAllHeros() ?? [])
            if (hero.Avatar.m_ModelObj == model && (GetDamageNumberSetting(hero) == false || !BattleUiHelper.IsInVisibleLayer(hero)))
                return;
        if (model.Exists())
            _floatingTexts.Add(BattleUiHelper.GetHeadPosition(model, model), FloatingTextStyle.Heal, FormatNumber(value, FloatingTextStyle.Heal), null);
    }

    public void ShowNumber(BattleEntity? caster, BattleUnit target, SceneObject? model, FloatingTextStyle style, long value)
    {
        if (FindFloatingTextPosition(caster, target, model) is { } position)
            _floatingTexts.Add(position, style, FormatNumber(value, style), null);
    }

    public void ShowText(BattleEntity? caster, BattleUnit target, SceneObject? model, string text)
    {
        if (FindFloatingTextPosition(caster, target, model) is { } position)
            _floatingTexts.Add(position, FloatingTextStyle.Word, text, null);
    }

    public void ShowIcon(BattleEntity? caster, BattleEntity target, SceneObject? model, string name)
    {
        if (FindFloatingTextPosition(caster, target, model) is { } position && BattleUiHelper.LoadFloatingTextIcon(name) is { } sprite)
            _floatingTexts.Add(position, FloatingTextStyle.Word, null, sprite);
    }

    public void Update(int delta)
    {
        bosses.CollectBossHeadRects(_floatingTexts.AreasToAvoid);
        if (_comboCounter.CoveredArea is { } counter)
            _floatingTexts.AreasToAvoid.Add(counter);
        _floatingTexts.Update(delta);
        _comboCounter.Update(delta);
    }

    /// <summary>
    /// Returns the start position for floating text. Returns null if the unit is in a hidden scene layer or the settings disable damage numbers.
    /// </summary>
    private static Vec3? FindFloatingTextPosition(BattleEntity? caster, BattleEntity target, SceneObject? model) =>
        (GetDamageNumberSetting(caster) ?? GetDamageNumberSetting(target) ?? true) && target is BattleUnit { Avatar.m_RootTransform: { } root } unit
            && BattleUiHelper.IsInVisibleLayer(unit)
            ? BattleUiHelper.GetHeadPosition(model, root) : null;

    private static bool? GetDamageNumberSetting(BattleEntity? entity) => BattleQualitySetting.GetDamageNumberSetting(entity);

    private static string FormatNumber(long value, FloatingTextStyle style)
    {
        long amount = value == long.MinValue ? long.MaxValue : Math.Abs(value), maxValue = BattleUiHelper.Global.maxHurtValue;
        string text = maxValue > 0 && amount > maxValue ? maxValue + "+" : amount.ToString("N0", CultureInfo.InvariantCulture);
        return style == FloatingTextStyle.Heal ? "+" + text : text;
    }
}

/// <summary>Shows the hit count and rank of the local hero's combo, and the time left to continue it.</summary>
internal sealed class ComboCounter(SceneObject node)
{
    private const int SwiftRankMinHits = 8, FierceRankMinHits = 18, DazzlingRankMinHits = 30, PopMs = 110;

    private readonly Label _count = node.GetOrAddChild<Label>("Count"), _rank = node.GetOrAddChild<Label>("Rank");
    private readonly Image _timeBar = node.GetOrAddChild<Image>("Left/Fill");
    private int _elapsedMs;

    /// <summary>
    /// The area around the combo counter that floating text must avoid, in UI units. It extends far to the right, so that overlapping text is always moved to
    /// the left.
    /// </summary>
    public Rect? CoveredArea => node.Active && UIRoot.Instance is { Scaler.ScaleFactor: var factor } && node.GetOrAdd<LayoutBox>().ScreenRect is var pixels
        ? new Rect(pixels.X / factor, pixels.Y / factor, 3 * pixels.Width / factor, pixels.Height / factor)
        : null;

    public void Show(int hits)
    {
        _count.Text = hits.ToString(CultureInfo.InvariantCulture);
        _rank.Text = LanguagesConfig.Localize(hits switch
        {
            >= DazzlingRankMinHits => "Battle_ComboDazzling",
            >= FierceRankMinHits => "Battle_ComboFierce",
            >= SwiftRankMinHits => "Battle_ComboSwift",
            _ => null,
        });
        _count.BottomColor = _rank.BottomColor = _timeBar.BottomColor = hits >= FierceRankMinHits ? Palette.Ember : Palette.Gold;
        _elapsedMs = 0;
        node.Active = true;
    }

    public void Hide() => node.Active = false;

    public void Update(int delta)
    {
        if (!node.Active)
            return;
        int interval = BattleUiHelper.Global.battleComboInterval;
        _count.SceneObject.Scale = Vec3.One * (1 + 0.25f * (1 - BattleUiHelper.GetFraction(_elapsedMs, PopMs)));
        _elapsedMs += delta;
        _timeBar.SetFillImmediately(1 - BattleUiHelper.GetFraction(_elapsedMs, interval));
        node.Active = _elapsedMs < interval;
    }
}
