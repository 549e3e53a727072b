using Frameward.Game.Battle.View;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Presentation.Ornament;

/// <summary>Shows the remaining seconds until the next wave of enemies.</summary>
internal sealed class WaveCountdown(Label label)
{
    private int _wave, _remainingMs, _shownSeconds;

    public void Show(int wave, int seconds)
    {
        (_wave, _remainingMs, _shownSeconds) = (wave, seconds * 1000, -1);
        Update(0);
    }

    public void Update(int delta)
    {
        _remainingMs = Math.Max(0, _remainingMs - delta);
        int seconds = (_remainingMs + 999) / 1000;
        if (seconds != _shownSeconds)
            label.Show((_shownSeconds = seconds) > 0 ? DataManager.GetContainer<LanguagesConfig>().GetText("Battle_NextWave", _wave, seconds) : null);
    }
}

/// <summary>Shows a progress bar while the hero opens a chest.</summary>
internal sealed class ChestOpeningBar(SceneObject node) : InteractionProgressBar
{
    public override void Show(int progress, int total)
    {
        RefreshProgress(progress, total);
        node.Active = true;
    }

    public override void RefreshProgress(int progress, int total) =>
        node.GetOrAddChild<Image>("Fill").SetFillImmediately(BattleUiHelper.GetFraction(progress, total));

    public override void Hide() => node.Active = false;
}

/// <summary>Lists the active buffs that have viewBuff set, with their descriptions and remaining times.</summary>
internal sealed class BuffPanel(SceneObject panel)
{
    private record struct Row(SceneObject Node, int Id, int Duration, int ElapsedMs);

    private readonly List<Row> _rows = [];

    public void Show(BuffConfig config, int duration)
    {
        Hide(config.id);
        var node = panel.GetOrAddChild("Row").Copy();
        node.GetOrAddChild("Sign").Active = !string.IsNullOrEmpty(config.viewBuff?.icon);
        node.GetOrAddChild<Image>("Sign/Icon").Show(BattleUiHelper.LoadBuffIcon(config.viewBuff?.icon));
        node.GetOrAddChild<Label>("Text").Show(LanguagesConfig.Localize(config.viewBuff?.desc));
        _rows.Add(new Row(node, config.id, duration, 0));
    }

    public void Hide(int buffId)
    {
        int index = _rows.FindIndex(row => row.Id == buffId);
        if (index < 0)
            return;
        _rows[index].Node.DestroyNow();
        _rows.RemoveAt(index);
    }

    public void Update(int delta)
    {
        foreach (ref var row in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_rows))
            row.Node.GetOrAddChild<Image>("Sign/Left/Fill").SetFillImmediately(1 - BattleUiHelper.GetFraction(row.ElapsedMs += delta, row.Duration));
    }
}

/// <summary>Shows the name of a skill as an image, and removes it after a short time.</summary>
internal sealed class SkillNameImage : OrnamentSkill
{
    private const int SlideDurationMs = 160, DisplayDurationMs = 1000;
    private const float SlideDistance = 400;

    private readonly SceneObject _node;
    private readonly AnimationPlayer? _player;
    private int _elapsedMs;
    private bool _isPaused;

    public SkillNameImage(SceneObject node, Sprite sprite, AnimationClip? clip)
    {
        _node = node;
        node.GetOrAdd<Image>().Sprite = sprite;
        _player = clip == null ? null : node.Add<AnimationPlayer>();
        _player?.Clip = clip;
        Update(0);
    }

    public override void Pause() => _isPaused = true;
    public override void Resume() => _isPaused = false;
    public override void Relesase() => _node.DestroyNow();

    public void Update(int delta)
    {
        if (_isPaused || !_node.IsAlive)
            return;
        _elapsedMs += delta;
        if (_elapsedMs >= (_player?.Clip?.LengthMs ?? SlideDurationMs + DisplayDurationMs))
            Relesase();
        else if (_player != null)
            _player.Seek(_elapsedMs / 1000f);
        else
            _node.Position = new Vec3(-SlideDistance * MathF.Pow(1 - BattleUiHelper.GetFraction(_elapsedMs, SlideDurationMs), 2), 0, 0);
    }
}
