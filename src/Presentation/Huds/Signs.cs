using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.View.Huds;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.Audio;
using Frameward.Game.Shell.Resources;

namespace Frameward.Presentation.Huds;

/// <summary>An element that is only there or not.</summary>
internal sealed class Sign(SceneObject node) : UnitHud(node);

/// <summary>The exclamation mark before an enemy's blow; it springs up and throbs.</summary>
internal sealed class WarnMark(SceneObject node) : UnitWarnMarkHud(node)
{
    private int _age;

    public override void UpdateGraphic(int delta)
    {
        _age = IsActive ? _age + delta : 0;
        Node.Scale = Vec3.One * (1 + 0.5f * MathF.Max(0, 1 - _age / 120f) + 0.06f * MathF.Sin(_age / 45f));
    }
}

/// <summary>Turns while a player's connection is lost.</summary>
internal sealed class TurningRing(SceneObject node) : UnitHud(node)
{
    private const int Round = 1000;

    private int _age;

    public override void UpdateGraphic(int delta) => Node.EulerAngles = new Vec3(0, 0, -360f * (_age = (_age + delta) % Round) / Round);
}

/// <summary>A unit's name, which may carry marks of colour.</summary>
internal sealed class NameLabel(SceneObject node) : UnitNameHud(node)
{
    public override void SetText(string? text) => Node.GetOrAdd<Label>().Text = text ?? "";
    public override void SetColor(float r, float g, float b, float a) => Node.GetOrAdd<Label>().Color = new Color(r, g, b, a);
}

/// <summary>The affixes of a monster in one line.</summary>
internal sealed class Words(SceneObject node) : UnitWordHud(node)
{
    public override void SetWords(IReadOnlyList<string> names) => Node.GetOrAdd<Label>().Text = string.Join(", ", names);
}

/// <summary>What a unit says. A bubble gives way only to one of a higher priority.</summary>
internal sealed class Bubble(SceneObject node, BattleUnit unit) : UnitBubbletHud(node)
{
    private const int Silent = -1;

    private int _priority = Silent, _endsAt;

    public override void ShowBubblet(int id)
    {
        if (DataManager.GetContainer<BattleBubbletsConfig>().GetData(id) is not { } bubble || bubble.priority <= _priority)
            return;
        if (!string.IsNullOrEmpty(bubble.icon))
            Node.Part<Image>("Body/Icon").Show(Showing.Icon(ResourceDefine.ATLAS_BUBBLET_ICON, bubble.icon));
        if (!string.IsNullOrEmpty(bubble.desc))
            Node.Part<Label>("Body/Text").Show(LanguagesConfig.TextOf(bubble.desc));
        if (bubble.sound != 0)
            AudioManager.Instance.Play3DSound(bubble.sound, AudioManager.NonPlayerMixerPath, unit.Avatar.m_RootTransform);
        Node.Position = new Vec3(bubble.offset?.x ?? 0, bubble.offset?.y ?? 0, 0);
        SetActive(true);
        _priority = bubble.priority;
        _endsAt = bubble.camp == 0 ? int.MaxValue : BTimerManager.Instance.BTime + 3 * bubble.camp;
    }

    public override void SetActive(bool active)
    {
        base.SetActive(active);
        if (!active)
            _priority = Silent;
    }

    public override void UpdateGraphic(int delta)
    {
        if (_priority != Silent && BTimerManager.Instance.BTime >= _endsAt)
            SetActive(false);
    }
}

/// <summary>The icons of buffs that a hero has just got.</summary>
internal sealed class BuffIcons(SceneObject node) : UnitBuffIconHud(node)
{
    private const int Stays = 2000;

    private readonly List<(Image Icon, int EndsAt)> _shown = [];
    private readonly Stack<Image> _spare = [];
    private int _now;

    public override void AddBuff(string? res, bool isIconShowOne)
    {
        if (Showing.BuffIcon(res) is not { } sprite || isIconShowOne && _shown.Exists(one => one.Icon.Sprite == sprite))
            return;
        var icon = _spare.TryPop(out var spare) ? spare : Node.Part("Icon").Copy().GetOrAdd<Image>();
        icon.Object.SetParent(Node);
        icon.Show(sprite);
        _shown.Add((icon, _now + Stays));
        SetActive(true);
    }

    public override void UpdateGraphic(int delta)
    {
        _now += delta;
        while (_shown is [var (icon, endsAt), ..] && _now >= endsAt)
        {
            icon.Show(null);
            _spare.Push(icon);
            _shown.RemoveAt(0);
            if (_shown.Count == 0)
                SetActive(false);
        }
    }
}

/// <summary>An image or a text for a while.</summary>
internal sealed class Tip(SceneObject node) : UnitTipHud(node)
{
    private int _left;

    public override void ShowImage(string? name, int ms) => Show(Showing.FloatIcon(name), null, ms);
    public override void ShowText(string? text, int ms) => Show(null, text, ms);

    public override void UpdateGraphic(int delta)
    {
        if (IsActive && (_left -= delta) <= 0)
            SetActive(false);
    }

    private void Show(Sprite? image, string? text, int ms)
    {
        Node.Part<Image>("Image").Show(image);
        Node.Part<Label>("Text").Show(text);
        _left = ms;
        SetActive(true);
    }
}

/// <summary>How many layers of a buff a unit has gathered.</summary>
internal sealed class BuffCount(SceneObject node) : UnitBuffCountHud(node)
{
    public override void SetIcon(string? icon) => Node.Part<Image>("Icon").Show(Showing.BuffIcon(icon));
    public override void SetProgress(int cur, int max) => Node.Part<Label>("Text").Text = $"{cur}/{max}";
}
