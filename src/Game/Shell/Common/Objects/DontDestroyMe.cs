namespace Frameward.Game.Shell.Common;

/// <summary>Keeps its object alive when the scene changes. The component removes itself after that.</summary>
public class DontDestroyMe : Component
{
    protected override void OnCreate()
    {
        Object.KeepOnSceneChange = true;
        Destroy();
    }
}
