using Frameward.Game.Battle.View;
using Frameward.Game.Shell.LuaHost;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Battle.Levels;

// Manages the environment and fog settings that all rooms of the level share.
public partial class LevelData
{
    private SceneObject? _environment;
    private bool _isFogDisabled;

    /// <summary>Disables the fog if the player has turned it off. Must be called after a scene object was shown, because each one enables its own fog.</summary>
    internal void ApplyFogSetting()
    {
        if (_isFogDisabled)
            World.Environment.FogEnabled = false;
    }

    private void InitEnvironment(bool createEnviroment)
    {
        if (createEnviroment && !string.IsNullOrEmpty(environmentPath))
        {
            _environment = ResourcesManager.Instance.LoadGameObject(environmentPath)?.Instantiate();
            if (_environment == null)
                GameLog.LogError("level envirounment is null: " + environmentPath);
            _environment?.SetLayer(Layers.GetOrAddIndex(LayerDefine.LAYER_SCENE), true);
        }
        _isFogDisabled = !GameLuaBridge.SceneFogEnabled();
        ApplyFogSetting();
    }
}
