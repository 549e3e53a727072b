namespace Frameward.Game.Shell.Common;

/// <summary>Lets its object outlive scene changes, and is gone.</summary>
public class DontDestroyMe : Component
{
    protected override void OnCreate()
    {
        Object.KeepOnSceneChange = true;
        Destroy();
    }
}
