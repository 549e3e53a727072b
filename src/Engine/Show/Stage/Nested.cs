namespace Frameward.Engine;

/// <summary>Makes templates that other files refer to, within limits: no file can contain itself, or fill the memory.</summary>
internal static class Nested
{
    /// <summary>The most objects that one file makes. Once so many are being made, nothing is nested any more.</summary>
    public const int MostObjects = 100_000;

    public static SceneObject? Make(string path, SceneObject? parent)
    {
        if (Assets.Link<Template>(path) is not { } template)
            return null;
        if (!template.IsBeingMade && Construction.Size < MostObjects)
            return template.Make(parent);
        if (!template.WasRefused)
            Log.Error(template.IsBeingMade ? $"\"{path}\" contains itself." : $"\"{path}\" is left out: there are {MostObjects} objects without it.");
        template.WasRefused = true;
        return null;
    }
}
