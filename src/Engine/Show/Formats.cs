/*
 * Binds file endings to the methods that read them, so that Assets can turn the bytes of a file
 * into an asset. Figures and models have two endings and two readers, but both give a Model. The
 * .png ending is registered twice, with one reader for sprites and one for textures, while
 * .clips.json goes through RegisterMany.
 */
namespace Frameward.Engine;

/// <summary>The kinds of files that can be seen or heard.</summary>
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
        Assets.Register(".ui.json", LayoutFile.Read);
        Assets.Register(".sprite.json", SpriteReader.Read);
        Assets.Register(".png", Sprite.ReadPng);
        Assets.Register(".png", Texture.Read);
        Assets.Register(".sheet.json", SpriteSheet.Read);
        Assets.Register(".sound.json", SoundRecipe.Read);
        Assets.Register(".wav", Sound.ReadWav);
        Assets.Register(".mixer.json", Mixer.Read);
    }
}
