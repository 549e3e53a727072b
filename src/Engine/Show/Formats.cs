namespace Frameward.Engine;

/// <summary>The kinds of files that show something or move it.</summary>
internal static class Formats
{
    public static void Register()
    {
        Assets.Register(".figure.json", FigureReader.Read);
        Assets.Register(".model.json", ModelReader.Read);
        Assets.Register(".effect.json", EffectReader.Read);
        Assets.Register(".scene.json", SceneFile.Read);
        Assets.Register(".backdrop.json", Backdrop.Read);
        Assets.Register(".look.json", LookProfile.Read);
        Assets.Register(".states.json", StateSet.Read);
        Assets.Register(".clip.json", ClipReader.ReadOne);
        Assets.RegisterMany(".clips.json", ClipReader.ReadMany);
    }
}
