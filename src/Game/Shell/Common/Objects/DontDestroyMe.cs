namespace Frameward.Game.Shell.Common;

/// <summary>Marks its object to be kept when the scene changes, then removes itself.</summary>
public class DontDestroyMe : Component
{
    protected override void OnCreate()
    {
        Object.KeepOnSceneChange = true;
        Destroy();
    }
}
