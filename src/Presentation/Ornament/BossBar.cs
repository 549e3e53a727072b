using System.Globalization;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Units.Monsters;
using ChaosState = Frameward.Game.Battle.Buffs.ChaosControl.ChaosState;

namespace Frameward.Presentation.Ornament;

/// <summary>Shows the health, chaos (stagger) and rage of a boss at the top of the screen. The health can be split into several layers.</summary>
internal sealed class BossBar
{
    private const int BlinkPeriodMs = 300;

    private readonly Image _fill, _nextHpLayerFill, _chaosFill, _rageFill;
    private readonly Label _count;

    // The last reported health.
    private (int Cur, int Max, int Layers) _hp;
    private bool _needsHpUpdate, _hasCustomHpLayerText, _hasBossSpawned;
    private int _shownHpLayer, _hpUpdateCooldownMs;

    private double _fakeHpBarFraction;

    /// <summary>The fake HP shown in the text of the boss bar, in thousandths of max HP. Null if the boss bar shows the real HP.</summary>
    private int? _displayedFakeHpPermille;

    private ChaosState _chaosState;
    private int _blinkElapsedMs;
    private float _targetRageFraction;
    private int _rageTransitionRemainingMs;

    public BossBar(SceneObject node, int entityId)
    {
        (Node, EntityId) = (node, entityId);
        node.Active = false;
        (_fill, _nextHpLayerFill, _count) = (node.GetOrAddChild<Image>("Hp/Fill"), node.GetOrAddChild<Image>("Hp/Back"), node.GetOrAddChild<Label>("Layers"));
        (_chaosFill, _rageFill) = (node.GetOrAddChild<Image>("Below/Chaos/Fill"), node.GetOrAddChild<Image>("Below/Rage/Fill"));
        Icons = new BossIcons(node.GetOrAddChild("Below/Icons"));
        ShowChaosState(Monster?.ChaosControl?.CurState ?? ChaosState.Prepare, Monster?.ChaosControl?.CurChaos ?? 0);
    }

    public SceneObject Node { get; }
    public int EntityId { get; }
    public BossIcons Icons { get; }
    public BattleMonster? Monster => BattleUiHelper.Scene?.GetUnit<BattleMonster>(EntityId);

    private int MaxChaos => Monster?.ChaosControl?.GetMaxChaos() ?? 0;

    /// <summary>Returns whether the boss no longer exists. Bosses can despawn without dying.</summary>
    public bool HasBossDespawned()
    {
        bool exists = Monster != null;
        _hasBossSpawned |= exists;
        return _hasBossSpawned && !exists;
    }

    public void SetIconAndName(string? icon, string? name)
    {
        Node.GetOrAddChild<Image>("Face/Picture").Show(BattleUiHelper.LoadMonsterIcon(icon));
        Node.GetOrAddChild<Label>("Name").Text = name?.ToUpperInvariant() ?? "";
    }

    public void SetHp(int cur, int max, int layers)
    {
        (_hp, _shownHpLayer) = ((cur, max, layers), 0);
        UpdateHpDisplay();
        _fill.SetFillImmediately(_fill.FillAmount);
    }

    public void ChangeHp(int cur, int max, int layers) => (_hp, _needsHpUpdate) = ((cur, max, layers), true);

    public void SetCustomHpLayerText(string text) => (_count.Text, _hasCustomHpLayerText) = (text, true);

    /// <summary>
    /// Shows fake health for a guild boss, because its real health is stored on the server. The bar shrinks with each hit, but the percentage next to it
    /// depends only on the elapsed battle time.
    /// </summary>
    public void SwitchToFakeHp()
    {
        _displayedFakeHpPermille = -1;
        UpdateFakeHpText();
        _fakeHpBarFraction = (BattleMain.Instance.LevelData?.GuildFakeHpStart ?? 0) / 1000.0;
        ChangeFakeHp(0);
        SetHp(_hp.Cur, _hp.Max, _hp.Layers);
    }

    public void ChangeFakeHp(int change)
    {
        if (Monster is not { } boss || boss.Attr.GetMaxHp() is not (> 0 and var max))
            return;
        double minFraction = (BattleMain.Instance.LevelData?.GuildFakeHpEnd ?? 0) / 1000.0;
        _fakeHpBarFraction = Math.Min(1, Math.Max(_fakeHpBarFraction + change / (double)max, minFraction));
        ChangeHp((int)Math.Round(_fakeHpBarFraction * max), max, boss.UnitData.hpNum);
    }

    /// <param name="time">The duration of the transition to the new value, in ms.</param>
    public void SetRage(int current, int max, int time)
    {
        Node.GetOrAddChild("Below/Rage").Active = Monster?.monsterData.config.ragevalueOn == true;
        (_targetRageFraction, _rageTransitionRemainingMs) = (BattleUiHelper.GetFraction(current, max), time);
        if (time <= 0)
            _rageFill.SetFillImmediately(_targetRageFraction);
    }

    public void SetChaos(int value)
    {
        Node.GetOrAddChild("Below/Chaos").Active = MaxChaos > 0 && !ClientPlayer.IsPvp;
        _chaosFill.SetFillImmediately(_chaosState switch { ChaosState.Chaos => 1, ChaosState.Cd => 0, _ => BattleUiHelper.GetFraction(value, MaxChaos) });
    }

    public void ShowChaosState(ChaosState state, int value)
    {
        (_chaosState, _blinkElapsedMs) = (state, 0);
        _chaosFill.SetGradient(Palette.Cream, Palette.Steel);
        var back = Node.GetOrAddChild<Image>("Below/Chaos/Back");
        back.Color = state == ChaosState.Cd ? Color.FromRgb(0x6C6C78) : Color.FromRgb(0x443B60);
        back.BottomColor = Color.Lerp(back.Color, Palette.Ink, 0.25f);
        SetChaos(value);
    }

    public void Update(int delta)
    {
        if (_displayedFakeHpPermille != null)
            UpdateFakeHpText();
        _hpUpdateCooldownMs = Math.Max(0, _hpUpdateCooldownMs - delta);
        if (_needsHpUpdate && _hpUpdateCooldownMs == 0)
        {
            UpdateHpDisplay();
            _hpUpdateCooldownMs = BattleUiHelper.Global.healthUpdate;
        }
        if (_rageTransitionRemainingMs > 0)
        {
            _rageFill.SetFillImmediately(float.Lerp(_rageFill.FillAmount, _targetRageFraction, BattleUiHelper.GetFraction(delta, _rageTransitionRemainingMs)));
            _rageTransitionRemainingMs -= delta;
        }
        if (_chaosState == ChaosState.Chaos)
            _chaosFill.BottomColor = _chaosFill.Color = (_blinkElapsedMs += delta) % BlinkPeriodMs < BlinkPeriodMs / 2 ? Palette.Gold : Palette.Cream;
    }

    private static Color GetHpLayerColor(int layer)
    {
        var global = BattleUiHelper.Global;
        float[]? color = ((layer - 1) % 4) switch
        {
            0 => global.bossHpColor1s,
            1 => global.bossHpColor2s,
            2 => global.bossHpColor3s,
            _ => global.bossHpColor4s
        };
        return color is [var r, var g, var b, var a, ..] ? new Color(r, g, b, a) : Palette.Crimson;
    }

    private void UpdateFakeHpText()
    {
        if (BattleMain.Instance is not { Battle: { } battle, LevelData: { } level })
            return;
        double elapsedFraction = level.LevelLimitTime > 0 ? Math.Clamp((double)battle.GetBattlePastTime() / level.LevelLimitTime, 0, 1) : 0;
        int thousandths = (int)Math.Round(double.Lerp(level.GuildFakeHpStart, level.GuildFakeHpEnd, elapsedFraction));
        if (thousandths == _displayedFakeHpPermille)
            return;
        _displayedFakeHpPermille = thousandths;
        SetCustomHpLayerText((thousandths / 10.0).ToString("f1", CultureInfo.InvariantCulture));
    }

    private void UpdateHpDisplay()
    {
        _needsHpUpdate = false;
        int layers = Math.Max(_hp.Layers, 1);
        double filled = _hp.Max < 1 ? 0 : Math.Clamp((double)_hp.Cur * layers / _hp.Max, 0, layers);
        int layer = Math.Max(1, (int)Math.Ceiling(filled));
        if (layer != _shownHpLayer)
            ShowHpLayer(layer, layers);
        _fill.FillAmount = (float)(filled - (layer - 1));
    }

    private void ShowHpLayer(int layer, int layers)
    {
        // When the boss loses a health layer, start the next layer with a full bar, so that the damage to this layer is animated.
        _fill.SetFillImmediately(layer < _shownHpLayer ? 1 : 0);
        _shownHpLayer = layer;
        Color color = GetHpLayerColor(layer), nextLayerColor = layer > 1 ? Color.Lerp(GetHpLayerColor(layer - 1), Palette.Ink, 0.45f) : Color.FromRgb(0x342C54);
        _fill.SetGradient(Color.Lerp(color, Palette.Cream, 0.3f), color);
        _nextHpLayerFill.SetGradient(Color.Lerp(nextLayerColor, Palette.Cream, 0.08f), nextLayerColor);
        if (!_hasCustomHpLayerText)
            _count.Text = layers < 2 ? "" : "×" + layer;
    }
}
