using Frameward.Game.Battle.View;
using Frameward.Game.Shell.LuaHost;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Battle.Levels;

// What is seen in all rooms of the level.
public partial class LevelData
{
    private SceneObject? _environment;
    private bool _isFogDisabled;

    /// <summary>Each room's look brings its own fog, so the player's wish is applied again on every entry.</summary>
    internal void ApplyFogSetting()
    {
        if (_isFogDisabled)
            World.Environment.FogEnabled = false;
    }

    private void CreateEnvironment(bool createEnviroment)
    {
        if (createEnviroment && !string.IsNullOrEmpty(environmentPath))
        {
            _environment = ResourcesManager.Instance.LoadGameObject(environmentPath)?.Instantiate();
            if (_environment == null)
                GameLog.LogError("level envirounment is null: " + environmentPath);
            _environment?.SetLayer(Layers.GetIndex(LayerDefine.LAYER_SCENE), true);
        }
        _isFogDisabled = !GameLuaBridge.SceneFogEnabled();
        ApplyFogSetting();
    }
}
