using Frameward.Game.Shell.InputCommands;

namespace Frameward.Presentation.Widgets;

/// <summary>Sits beside a canvas, and during a tutorial lets pointers meet only what the guide offers.</summary>
public sealed class GameGraphicRaycaster : Component
{
    public bool IsGuideFilter { get; set; }

    protected override void OnEnable() => Object.Get<Canvas>()?.PointerFilter = go => !IsGuideFilter || InputManager.Instance.CheckGuideInteractive(go);

    protected override void OnDisable() => Object.Get<Canvas>()?.PointerFilter = null;
}
