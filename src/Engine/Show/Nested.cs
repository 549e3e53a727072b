namespace Frameward.Engine;

/// <summary>Makes templates that other files refer to. A file that contains itself ends with an error line, not without end.</summary>
internal static class Nested
{
    private const int Deepest = 32;

    private static int depth;

    public static SceneObject? Make(string path, SceneObject? parent)
    {
        if (Assets.Link<Template>(path) is not { } template)
            return null;
        if (depth == Deepest)
        {
            Log.Error($"\"{path}\" contains itself.");
            return null;
        }
        depth++;
        try
        {
            return template.Make(parent);
        }
        finally
        {
            depth--;
        }
    }
}
