using System.Globalization;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.View;

namespace Frameward.Presentation.Ornament;

/// <summary>What hits are worth: the numbers and signs that the player wants to see over units, and the combo counter.</summary>
internal sealed class HitDisplay(SceneObject node, BossBars bosses) : BattleHudView
{
    private readonly FloatingSigns _signs = new(node.Part("Floating"));
    private readonly ComboCounter _combo = new(node.Part("Combo"));

    public void SetShown(bool shown) => node.Active = shown;

    /// <summary>The battle counts the hits that have followed the first.</summary>
    public override void Combo(int index) => _combo.Show(index + 1);

    public void HideCombo() => _combo.Hide();

    public override void AddHp(SceneObject? model, long value)
    {
        foreach (var hero in Showing.Scene?.GetAllHeros() ?? [])
            if (hero.Avatar.m_ModelObj == model && (WantedFor(hero) == false || !Showing.IsInSight(hero)))
                return;
        if (model.Exists())
            _signs.Add(Showing.HeadOf(model, model), FloatStyle.Heal, Write(value, FloatStyle.Heal), null);
    }

    public void Number(BattleEntity? caster, BattleUnit target, SceneObject? model, FloatStyle style, long value)
    {
        if (Start(caster, target, model) is { } at)
            _signs.Add(at, style, Write(value, style), null);
    }

    public void Word(BattleEntity? caster, BattleUnit target, SceneObject? model, string word)
    {
        if (Start(caster, target, model) is { } at)
            _signs.Add(at, FloatStyle.Word, word, null);
    }

    public void Icon(BattleEntity? caster, BattleEntity target, SceneObject? model, string name)
    {
        if (Start(caster, target, model) is { } at && Showing.FloatIcon(name) is { } sprite)
            _signs.Add(at, FloatStyle.Word, null, sprite);
    }

    public void Update(int delta)
    {
        bosses.FindFaces(_signs.Clear);
        if (_combo.Area is { } counter)
            _signs.Clear.Add(counter);
        _signs.Update(delta);
        _combo.Update(delta);
    }

    /// <summary>Where a sign begins; null for one that the player has switched off, or of a unit out of sight.</summary>
    private static Vec3? Start(BattleEntity? caster, BattleEntity target, SceneObject? model) =>
        (WantedFor(caster) ?? WantedFor(target) ?? true) && target is BattleUnit { Avatar.m_RootTransform: { } root } unit && Showing.IsInSight(unit)
            ? Showing.HeadOf(model, root) : null;

    private static bool? WantedFor(BattleEntity? entity) => BattleQualitySetting.JumpFontEnable(entity);

    private static string Write(long value, FloatStyle style)
    {
        long amount = value == long.MinValue ? long.MaxValue : Math.Abs(value), most = Showing.Global.maxHurtValue;
        string text = most > 0 && amount > most ? most + "+" : amount.ToString("N0", CultureInfo.InvariantCulture);
        return style == FloatStyle.Heal ? "+" + text : text;
    }
}

/// <summary>The hits of the own hero's chain, their rank, and the time that is left for the next.</summary>
internal sealed class ComboCounter(SceneObject node)
{
    private const int Swift = 8, Fierce = 18, Dazzling = 30, Pop = 110;

    private readonly Label _count = node.Part<Label>("Count"), _rank = node.Part<Label>("Rank");
    private readonly Image _left = node.Part<Image>("Left/Fill");
    private int _age;

    /// <summary>What it covers, and as much beyond the screen's edge: a number that makes way must not go there.</summary>
    public Rect? Area => node.Active && UIRoot.Instance is { Scaler.ScaleFactor: var factor } && node.GetOrAdd<LayoutBox>().ScreenRect is var pixels
        ? new Rect(pixels.X / factor, pixels.Y / factor, 3 * pixels.Width / factor, pixels.Height / factor)
        : null;

    public void Show(int hits)
    {
        _count.Text = hits.ToString(CultureInfo.InvariantCulture);
        _rank.Text = hits switch { >= Dazzling => "DAZZLING", >= Fierce => "FIERCE", >= Swift => "SWIFT", _ => "" };
        _count.BottomColor = _rank.BottomColor = _left.BottomColor = hits >= Fierce ? Palette.Ember : Palette.Gold;
        _age = 0;
        node.Active = true;
    }

    public void Hide() => node.Active = false;

    public void Update(int delta)
    {
        if (!node.Active)
            return;
        int interval = Showing.Global.battleComboInterval;
        _count.Object.Scale = Vec3.One * (1 + 0.25f * (1 - Showing.Share(_age, Pop)));
        _age += delta;
        _left.SetFillImmediately(1 - Showing.Share(_age, interval));
        node.Active = _age < interval;
    }
}
