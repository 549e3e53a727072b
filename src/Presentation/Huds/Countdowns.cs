using System.Globalization;
using Frameward.Game.Battle.View.Huds;
using Frameward.Game.Shell.Resources;

namespace Frameward.Presentation.Huds;

/// <summary>Counts seconds up or down. Uses digit sprites if they are available.</summary>
internal sealed class Countdown(SceneObject node) : UnitCountdownHud(node)
{
    private readonly List<Image> _digits = [];
    private SpriteSet? _digitSprites;
    private bool _countsDown;
    private int _durationMs, _elapsedMs, _shownSeconds;

    public override void SetTime(bool back, int time, string? resName)
    {
        _digitSprites = ResourcesManager.Instance.LoadUIFont((string.IsNullOrEmpty(resName) ? BattleUiHelper.Global.hudCountDownDefine : resName) ?? "");
        (_countsDown, _durationMs, _elapsedMs, _shownSeconds) = (back, time, 0, -1);
        SetActive(true);
        UpdateGraphic(0);
    }

    public override void UpdateGraphic(int delta)
    {
        if (!IsActive)
            return;
        _elapsedMs += delta;
        int seconds = _countsDown ? (_durationMs - _elapsedMs + 999) / 1000 : _elapsedMs / 1000;
        if (_elapsedMs >= _durationMs)
            SetActive(false);
        else if (seconds != _shownSeconds)
            ShowNumber((_shownSeconds = seconds).ToString(CultureInfo.InvariantCulture));
    }

    private void ShowNumber(string number)
    {
        var sprites = number.Select(digit => _digitSprites?[digit.ToString()]).ToArray();
        bool usesText = sprites.Contains(null);
        Node.GetOrAddChild<Label>("Text").Show(usesText ? number : null);
        while (!usesText && _digits.Count < sprites.Length)
            _digits.Add(Node.GetOrAddChild("Digit").Copy().GetOrAdd<Image>());
        for (int i = 0; i < _digits.Count; i++)
            _digits[i].Show(usesText ? null : sprites.ElementAtOrDefault(i));
    }
}

/// <summary>Shows the remaining seconds with one decimal place.</summary>
internal sealed class TextCountdown(SceneObject node) : UnitTextCountdownHud(node)
{
    private int _remainingMs, _lastShownTenths;

    public override void SetTime(int time)
    {
        (_remainingMs, _lastShownTenths) = (time, -1);
        SetActive(true);
        UpdateGraphic(0);
    }

    public override void UpdateGraphic(int delta)
    {
        if (!IsActive)
            return;
        _remainingMs -= delta;
        int tenths = (_remainingMs + 99) / 100;
        if (_remainingMs <= 0)
            SetActive(false);
        else if (tenths != _lastShownTenths)
            Node.GetOrAdd<Label>().Text = ((_lastShownTenths = tenths) / 10f).ToString("f1", CultureInfo.InvariantCulture);
    }
}

/// <summary>Shows the remaining time as a ring around an icon.</summary>
internal sealed class CircleCountdown(SceneObject node) : UnitCircleCountdownHud(node)
{
    public override void SetIcon(string? icon) => Node.GetOrAddChild<Image>("Icon").Show(BattleUiHelper.LoadBuffIcon(icon));
    public override void SetProgress(int cur, int max) => Node.GetOrAddChild<Image>("Ring").SetFillImmediately(BattleUiHelper.GetFraction(cur, max));
}
