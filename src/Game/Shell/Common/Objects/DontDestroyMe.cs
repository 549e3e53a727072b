namespace Frameward.Game.Shell.Common;

/// <summary>Marks its object as persistent across scene changes, then removes itself.</summary>
public class DontDestroyMe : Component
{
    protected override void OnCreate()
    {
        SceneObject.KeepOnSceneChange = true;
        Destroy();
    }
}
