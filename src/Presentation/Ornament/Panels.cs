using Frameward.Game.Battle.View;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Presentation.Ornament;

/// <summary>The seconds until the next wave of the abyss.</summary>
internal sealed class WaveCountdown(Label label)
{
    private int _wave, _left, _shown;

    public void Show(int wave, int seconds)
    {
        (_wave, _left, _shown) = (wave, seconds * 1000, -1);
        Update(0);
    }

    public void Update(int delta)
    {
        _left = Math.Max(0, _left - delta);
        int seconds = (_left + 999) / 1000;
        if (seconds != _shown)
            label.Show((_shown = seconds) > 0 ? $"Wave {_wave}  <size=150%><color=gold>{seconds}</color></size>" : null);
    }
}

/// <summary>The bar that fills while a chest opens.</summary>
internal sealed class InteractionBar(SceneObject node) : InteractionInfo
{
    public override void Show(int progress, int total)
    {
        RefreshProgress(progress, total);
        node.Active = true;
    }

    public override void RefreshProgress(int progress, int total) => node.Part<Image>("Fill").SetFillImmediately(Showing.Share(progress, total));

    public override void Hide() => node.Active = false;
}

/// <summary>Tells what the buffs of monsters mean, and how long they last: one row for each.</summary>
internal sealed class BuffPanel(SceneObject panel)
{
    private record struct Row(SceneObject Node, int Id, int Duration, int Age);

    private readonly List<Row> _rows = [];

    public void Show(BuffConfig config, int duration)
    {
        Hide(config.id);
        var node = panel.Part("Row").Copy();
        node.Part("Sign").Active = !string.IsNullOrEmpty(config.viewBuff?.icon);
        node.Part<Image>("Sign/Icon").Show(Showing.BuffIcon(config.viewBuff?.icon));
        node.Part<Label>("Text").Show(LanguagesConfig.TextOf(config.viewBuff?.desc));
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
            row.Node.Part<Image>("Sign/Left/Fill").SetFillImmediately(1 - Showing.Share(row.Age += delta, row.Duration));
    }
}

/// <summary>The name of a skill as an image, moved by a clip or sliding in from the left. It goes by itself.</summary>
internal sealed class SkillImage : OrnamentSkill
{
    private const int Slides = 160, Stays = 1000;
    private const float Way = 400;

    private readonly SceneObject _node;
    private readonly AnimationPlayer? _player;
    private int _age;
    private bool _isPaused;

    public SkillImage(SceneObject node, Sprite sprite, AnimationClip? clip)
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
        _age += delta;
        if (_age >= (_player?.Clip?.LengthMs ?? Slides + Stays))
            Relesase();
        else if (_player != null)
            _player.Sample(_age / 1000f);
        else
            _node.Position = new Vec3(-Way * MathF.Pow(1 - Showing.Share(_age, Slides), 2), 0, 0);
    }
}
