namespace Frameward.Game.Battle.Scene;

/// <summary>Hides the objects of each cutscene in a room until a level phase plays that cutscene.</summary>
/// <remarks>
/// Usage in a scene file: <c>"add": [{ "type": "SceneRoot", "cuts": ["Gate"] }]</c>. Each entry is the path of an object with an animation clip.
/// </remarks>
public sealed class SceneRoot : Component
{
    /// <summary>The cutscenes in the order of "cuts". Contains null for cutscenes that were not found.</summary>
    public AnimationPlayer?[] cgTimelines = [];

    private string[] _cutscenePaths = [];

    public override void Read(JsonObjectReader settings) => _cutscenePaths = settings.GetStrings("cuts");

    public override void CopyFrom(Component source) => _cutscenePaths = ((SceneRoot)source)._cutscenePaths;

    /// <summary>Unused. Moves all cutscenes to a layer that the battle camera does not draw.</summary>
    public void ResetLayer()
    {
        foreach (var timeline in cgTimelines)
            timeline?.SceneObject.SetLayer("CGLayer", true);
    }

    protected override void OnCreate()
    {
        cgTimelines = [.. _cutscenePaths.Select(FindCutscene)];
        foreach (var timeline in cgTimelines.OfType<AnimationPlayer>())
        {
            timeline.PlayOnEnable = false;
            timeline.SceneObject.Active = false;
        }
    }

    private AnimationPlayer? FindCutscene(string path)
    {
        var timeline = SceneObject.Find(path)?.Get<AnimationPlayer>();
        if (timeline == null)
            GameLog.LogError($"{SceneObject.Name}: there is no cut scene with an animation clip at {path}");
        return timeline;
    }
}
