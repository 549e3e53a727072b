using Frameward.Game.Shell.InputCommands;

namespace Frameward.Presentation.Widgets;

/// <summary>Limits pointer input to the objects that the current tutorial step allows.</summary>
public sealed class GameGraphicRaycaster : Component
{
    public bool IsGuideFilter { get; set; }

    protected override void OnEnable() => SceneObject.Get<Canvas>()?.PointerFilter = go => !IsGuideFilter || InputManager.Instance.CheckGuideInteractive(go);

    protected override void OnDisable() => SceneObject.Get<Canvas>()?.PointerFilter = null;
}
