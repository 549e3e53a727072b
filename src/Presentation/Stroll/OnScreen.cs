using System.Text.Json;

namespace Frameward.Presentation.Stroll;

/// <summary>Shows an interface layout as long as its object is there.</summary>
public sealed class OnScreen : Component
{
    string _layout = "";
    SceneObject? _view;

    public override void Read(JsonElement settings) => _layout = settings.TryGetProperty("layout", out JsonElement layout) ? layout.GetString()! : "";

    protected override void WhenEnabled() => _view = Assets.Built<Template>(_layout)?.Make(World.Find("UI/UIRoot"));

    protected override void WhenDisabled() => _view?.Destroy();
}
