using System.Globalization;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Units.Monsters;
using ChaosState = Frameward.Game.Battle.Buffs.ChaosControl.ChaosState;

namespace Frameward.Presentation.Ornament;

/// <summary>One boss at the top of the screen: face, name, health in layers of which the next shows beneath, disorder and rage.</summary>
internal sealed class BossBar
{
    private const int Blink = 300;

    private readonly Image _fill, _back, _chaos, _rage;
    private readonly Label _count;

    // The health that was last told, and what of it the bar shows
    private (int Cur, int Max, int Layers) _hp;
    private bool _isStale, _hasOwnCount, _hadBoss;
    private int _layer, _wait;

    private double _simulatedShare;

    /// <summary>The thousandths of its health that a guild's boss is said to have; null for other bosses.</summary>
    private int? _told;

    private ChaosState _chaosState;
    private int _blinkAge;
    private float _rageGoal;
    private int _rageTime;

    public BossBar(SceneObject node, int entityId)
    {
        (Node, EntityId) = (node, entityId);
        node.Active = false;
        (_fill, _back, _count) = (node.Part<Image>("Hp/Fill"), node.Part<Image>("Hp/Back"), node.Part<Label>("Layers"));
        (_chaos, _rage) = (node.Part<Image>("Below/Chaos/Fill"), node.Part<Image>("Below/Rage/Fill"));
        Icons = new BossIcons(node.Part("Below/Icons"));
        EnterChaosState(Monster?.ChaosControl?.CurState ?? ChaosState.Prepare, Monster?.ChaosControl?.CurChaos ?? 0);
    }

    public SceneObject Node { get; }
    public int EntityId { get; }
    public BossIcons Icons { get; }
    public BattleMonster? Monster => Showing.Scene?.GetUnit<BattleMonster>(EntityId);

    private int MaxChaos => Monster?.ChaosControl?.GetMaxChaos() ?? 0;

    /// <summary>The boss was removed, as when the party leaves its room. Levels tell of deaths only.</summary>
    public bool HasLostBoss()
    {
        bool isThere = Monster != null;
        _hadBoss |= isThere;
        return _hadBoss && !isThere;
    }

    public void SetLook(string? icon, string? name)
    {
        Node.Part<Image>("Face/Picture").Show(Showing.MonsterIcon(icon));
        Node.Part<Label>("Name").Text = name?.ToUpperInvariant() ?? "";
    }

    public void SetHp(int cur, int max, int layers)
    {
        (_hp, _layer) = ((cur, max, layers), 0);
        ShowHp();
        _fill.SetFillImmediately(_fill.FillAmount);
    }

    public void ChangeHp(int cur, int max, int layers) => (_hp, _isStale) = ((cur, max, layers), true);

    public void SetCount(string text) => (_count.Text, _hasOwnCount) = (text, true);

    /// <summary>The guild's boss only seems to lose health, within the range that the server gave. The bar answers to blows, the number to the time.</summary>
    public void Simulate()
    {
        _told = -1;
        TellWithTime();
        _simulatedShare = (BattleMain.Instance.LevelData?.GuildFakeHpStart ?? 0) / 1000.0;
        SimulateChange(0);
        SetHp(_hp.Cur, _hp.Max, _hp.Layers);
    }

    public void SimulateChange(int change)
    {
        if (Monster is not { } boss || boss.Attr.GetMaxHp() is not (> 0 and var max))
            return;
        double least = (BattleMain.Instance.LevelData?.GuildFakeHpEnd ?? 0) / 1000.0;
        _simulatedShare = Math.Min(1, Math.Max(_simulatedShare + change / (double)max, least));
        ChangeHp((int)Math.Round(_simulatedShare * max), max, boss.UnitData.hpNum);
    }

    /// <param name="time">Ms in which the bar goes there.</param>
    public void SetRage(int current, int max, int time)
    {
        Node.Part("Below/Rage").Active = Monster?.monsterData.config.ragevalueOn == true;
        (_rageGoal, _rageTime) = (Showing.Share(current, max), time);
        if (time <= 0)
            _rage.SetFillImmediately(_rageGoal);
    }

    public void SetChaos(int value)
    {
        Node.Part("Below/Chaos").Active = MaxChaos > 0 && !ClientPlayer.IsPvp;
        _chaos.SetFillImmediately(_chaosState switch { ChaosState.Chaos => 1, ChaosState.Cd => 0, _ => Showing.Share(value, MaxChaos) });
    }

    public void EnterChaosState(ChaosState state, int value)
    {
        (_chaosState, _blinkAge) = (state, 0);
        _chaos.Shade(Palette.Cream, Palette.Steel);
        var back = Node.Part<Image>("Below/Chaos/Back");
        back.Color = state == ChaosState.Cd ? Color.FromRgb(0x6C6C78) : Color.FromRgb(0x443B60);
        back.BottomColor = Color.Lerp(back.Color, Palette.Ink, 0.25f);
        SetChaos(value);
    }

    public void Update(int delta)
    {
        if (_told != null)
            TellWithTime();
        _wait = Math.Max(0, _wait - delta);
        if (_isStale && _wait == 0)
        {
            ShowHp();
            _wait = Showing.Global.healthUpdate;
        }
        if (_rageTime > 0)
        {
            _rage.SetFillImmediately(float.Lerp(_rage.FillAmount, _rageGoal, Showing.Share(delta, _rageTime)));
            _rageTime -= delta;
        }
        if (_chaosState == ChaosState.Chaos)
            _chaos.BottomColor = _chaos.Color = (_blinkAge += delta) % Blink < Blink / 2 ? Palette.Gold : Palette.Cream;
    }

    private static Color ColorOf(int layer)
    {
        var global = Showing.Global;
        float[]? color = ((layer - 1) % 4) switch
        {
            0 => global.bossHpColor1s,
            1 => global.bossHpColor2s,
            2 => global.bossHpColor3s,
            _ => global.bossHpColor4s
        };
        return color is [var r, var g, var b, var a, ..] ? new Color(r, g, b, a) : Palette.Crimson;
    }

    private void TellWithTime()
    {
        if (BattleMain.Instance is not { Battle: { } battle, LevelData: { } level })
            return;
        double passed = level.LevelLimitTime > 0 ? Math.Clamp((double)battle.GetBattlePastTime() / level.LevelLimitTime, 0, 1) : 0;
        int thousandths = (int)Math.Round(double.Lerp(level.GuildFakeHpStart, level.GuildFakeHpEnd, passed));
        if (thousandths == _told)
            return;
        _told = thousandths;
        SetCount((thousandths / 10.0).ToString("f1", CultureInfo.InvariantCulture));
    }

    private void ShowHp()
    {
        _isStale = false;
        int layers = Math.Max(_hp.Layers, 1);
        double filled = _hp.Max < 1 ? 0 : Math.Clamp((double)_hp.Cur * layers / _hp.Max, 0, layers);
        int layer = Math.Max(1, (int)Math.Ceiling(filled));
        if (layer != _layer)
            ShowLayer(layer, layers);
        _fill.FillAmount = (float)(filled - (layer - 1));
    }

    private void ShowLayer(int layer, int layers)
    {
        // A layer that has just been laid bare was full.
        _fill.SetFillImmediately(layer < _layer ? 1 : 0);
        _layer = layer;
        Color color = ColorOf(layer), beneath = layer > 1 ? Color.Lerp(ColorOf(layer - 1), Palette.Ink, 0.45f) : Color.FromRgb(0x342C54);
        _fill.Shade(Color.Lerp(color, Palette.Cream, 0.3f), color);
        _back.Shade(Color.Lerp(beneath, Palette.Cream, 0.08f), beneath);
        if (!_hasOwnCount)
            _count.Text = layers < 2 ? "" : "×" + layer;
    }
}
