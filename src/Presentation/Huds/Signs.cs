using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.View.Huds;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.Audio;
using Frameward.Game.Shell.Resources;

namespace Frameward.Presentation.Huds;

/// <summary>A HUD element that can only be shown or hidden.</summary>
internal sealed class StaticHudElement(SceneObject node) : UnitHud(node);

/// <summary>Shows an animated exclamation mark before an enemy attacks.</summary>
internal sealed class AttackWarningMark(SceneObject node) : UnitWarnMarkHud(node)
{
    private int _elapsedMs;

    public override void UpdateGraphic(int delta)
    {
        _elapsedMs = IsActive ? _elapsedMs + delta : 0;
        Node.Scale = Vec3.One * (1 + 0.5f * MathF.Max(0, 1 - _elapsedMs / 120f) + 0.06f * MathF.Sin(_elapsedMs / 45f));
    }
}

/// <summary>Shows a rotating ring above the hero of a disconnected player.</summary>
internal sealed class ReconnectSpinner(SceneObject node) : UnitHud(node)
{
    private const int RotationPeriodMs = 1000;

    private int _elapsedMs;

    public override void UpdateGraphic(int delta) =>
        Node.EulerAngles = new Vec3(0, 0, -360f * (_elapsedMs = (_elapsedMs + delta) % RotationPeriodMs) / RotationPeriodMs);
}

/// <summary>Shows a unit's name, which may contain colour tags.</summary>
internal sealed class NameLabel(SceneObject node) : UnitNameHud(node)
{
    public override void SetText(string? text) => Node.GetOrAdd<Label>().Text = text ?? "";
    public override void SetColor(float r, float g, float b, float a) => Node.GetOrAdd<Label>().Color = new Color(r, g, b, a);
}

/// <summary>Shows the affixes of a monster as a comma-separated list.</summary>
internal sealed class AffixLabel(SceneObject node) : UnitWordHud(node)
{
    public override void SetWords(IReadOnlyList<string> names) => Node.GetOrAdd<Label>().Text = string.Join(", ", names);
}

/// <summary>Shows a speech bubble. A new bubble replaces the current one only if its priority is higher.</summary>
internal sealed class SpeechBubble(SceneObject node, BattleUnit unit) : UnitBubbletHud(node)
{
    private const int NoPriority = -1;

    private int _priority = NoPriority, _endTimeMs;

    public override void ShowBubblet(int id)
    {
        if (DataManager.GetContainer<BattleBubbletsConfig>().GetData(id) is not { } bubble || bubble.priority <= _priority)
            return;
        if (!string.IsNullOrEmpty(bubble.icon))
            Node.GetOrAddChild<Image>("Body/Icon").Show(BattleUiHelper.LoadIcon(ResourceDefine.ATLAS_BUBBLET_ICON, bubble.icon));
        if (!string.IsNullOrEmpty(bubble.desc))
            Node.GetOrAddChild<Label>("Body/Text").Show(LanguagesConfig.Localize(bubble.desc));
        if (bubble.sound != 0)
            AudioManager.Instance.Play3DSound(bubble.sound, AudioManager.NonPlayerMixerPath, unit.Avatar.m_RootTransform);
        Node.Position = new Vec3(bubble.offset?.x ?? 0, bubble.offset?.y ?? 0, 0);
        SetActive(true);
        _priority = bubble.priority;
        _endTimeMs = bubble.camp == 0 ? int.MaxValue : BTimerManager.Instance.BTime + 3 * bubble.camp;
    }

    public override void SetActive(bool active)
    {
        base.SetActive(active);
        if (!active)
            _priority = NoPriority;
    }

    public override void UpdateGraphic(int delta)
    {
        if (_priority != NoPriority && BTimerManager.Instance.BTime >= _endTimeMs)
            SetActive(false);
    }
}

/// <summary>Briefly shows the icons of newly added buffs.</summary>
internal sealed class RecentBuffIcons(SceneObject node) : UnitBuffIconHud(node)
{
    private const int DisplayDurationMs = 2000;

    private readonly List<(Image Icon, int EndsAt)> _visibleIcons = [];
    private readonly Stack<Image> _iconPool = [];
    private int _elapsedMs;

    public override void AddBuff(string? res, bool isIconShowOne)
    {
        if (BattleUiHelper.LoadBuffIcon(res) is not { } sprite || isIconShowOne && _visibleIcons.Exists(one => one.Icon.Sprite == sprite))
            return;
        var icon = _iconPool.TryPop(out var spare) ? spare : Node.GetOrAddChild("Icon").Copy().GetOrAdd<Image>();
        icon.SceneObject.SetParent(Node);
        icon.Show(sprite);
        _visibleIcons.Add((icon, _elapsedMs + DisplayDurationMs));
        SetActive(true);
    }

    public override void UpdateGraphic(int delta)
    {
        _elapsedMs += delta;
        while (_visibleIcons is [var (icon, endsAt), ..] && _elapsedMs >= endsAt)
        {
            icon.Show(null);
            _iconPool.Push(icon);
            _visibleIcons.RemoveAt(0);
            if (_visibleIcons.Count == 0)
                SetActive(false);
        }
    }
}

/// <summary>Shows an image or text for a given time.</summary>
internal sealed class Tip(SceneObject node) : UnitTipHud(node)
{
    private int _remainingMs;

    public override void ShowImage(string? name, int ms) => Show(BattleUiHelper.LoadFloatingTextIcon(name), null, ms);
    public override void ShowText(string? text, int ms) => Show(null, text, ms);

    public override void UpdateGraphic(int delta)
    {
        if (IsActive && (_remainingMs -= delta) <= 0)
            SetActive(false);
    }

    private void Show(Sprite? image, string? text, int ms)
    {
        Node.GetOrAddChild<Image>("Image").Show(image);
        Node.GetOrAddChild<Label>("Text").Show(text);
        _remainingMs = ms;
        SetActive(true);
    }
}

/// <summary>Shows the stack count of a buff.</summary>
internal sealed class BuffCount(SceneObject node) : UnitBuffCountHud(node)
{
    public override void SetIcon(string? icon) => Node.GetOrAddChild<Image>("Icon").Show(BattleUiHelper.LoadBuffIcon(icon));
    public override void SetProgress(int cur, int max) => Node.GetOrAddChild<Label>("Text").Text = $"{cur}/{max}";
}
