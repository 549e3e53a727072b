using System.Globalization;
using Frameward.Game.Battle.View.Huds;
using Frameward.Game.Shell.Resources;

namespace Frameward.Presentation.Huds;

/// <summary>Whole seconds, down or up, in the digits of a sheet where there is one.</summary>
internal sealed class Countdown(SceneObject node) : UnitCountdownHud(node)
{
    private readonly List<Image> _digits = [];
    private SpriteSheet? _font;
    private bool _isBack;
    private int _length, _age, _shown;

    public override void SetTime(bool back, int time, string? resName)
    {
        _font = ResourcesManager.Instance.LoadUIFont((string.IsNullOrEmpty(resName) ? Showing.Global.hudCountDownDefine : resName) ?? "");
        (_isBack, _length, _age, _shown) = (back, time, 0, -1);
        SetActive(true);
        UpdateGraphic(0);
    }

    public override void UpdateGraphic(int delta)
    {
        if (!IsActive)
            return;
        _age += delta;
        int seconds = _isBack ? (_length - _age + 999) / 1000 : _age / 1000;
        if (_age >= _length)
            SetActive(false);
        else if (seconds != _shown)
            Write((_shown = seconds).ToString(CultureInfo.InvariantCulture));
    }

    private void Write(string number)
    {
        var sprites = number.Select(digit => _font?[digit.ToString()]).ToArray();
        bool isPlain = sprites.Contains(null);
        Node.Part<Label>("Text").Show(isPlain ? number : null);
        while (!isPlain && _digits.Count < sprites.Length)
            _digits.Add(Node.Part("Digit").Copy().GetOrAdd<Image>());
        for (int i = 0; i < _digits.Count; i++)
            _digits[i].Show(isPlain ? null : sprites.ElementAtOrDefault(i));
    }
}

/// <summary>Seconds with their tenths, down to none.</summary>
internal sealed class TextCountdown(SceneObject node) : UnitTextCountdownHud(node)
{
    private int _left, _shown;

    public override void SetTime(int time)
    {
        (_left, _shown) = (time, -1);
        SetActive(true);
        UpdateGraphic(0);
    }

    public override void UpdateGraphic(int delta)
    {
        if (!IsActive)
            return;
        _left -= delta;
        int tenths = (_left + 99) / 100;
        if (_left <= 0)
            SetActive(false);
        else if (tenths != _shown)
            Node.GetOrAdd<Label>().Text = ((_shown = tenths) / 10f).ToString("f1", CultureInfo.InvariantCulture);
    }
}

/// <summary>An icon in a ring that tells how much is left.</summary>
internal sealed class CircleCountdown(SceneObject node) : UnitCircleCountdownHud(node)
{
    public override void SetIcon(string? icon) => Node.Part<Image>("Icon").Show(Showing.BuffIcon(icon));
    public override void SetProgress(int cur, int max) => Node.Part<Image>("Ring").SetFillImmediately(Showing.Share(cur, max));
}
