/*
 * Ties file name endings to the readers that turn such files into assets. The formats based on
 * JSON have endings of two parts, since ".json" alone would not tell a model from a mixer.
 */
namespace Frameward.Engine;

/// <summary>Registers the file formats of visual and audio assets.</summary>
internal static class AssetFormats
{
    public static void Register()
    {
        Assets.Register(".figure.json", CharacterModelReader.Read);
        Assets.Register(".model.json", ModelReader.Read);
        Assets.Register(".effect.json", EffectReader.Read);
        Assets.Register(".scene.json", SceneFile.Read);
        Assets.Register(".backdrop.json", Backdrop.Read);
        Assets.Register(".look.json", PostProcessingProfile.Read);
        Assets.Register(".states.json", AnimationStateSet.Read);
        Assets.Register(".clip.json", AnimationClipReader.ReadObjectClip);
        // One such file yields several clips, hence the separate registration; ".clip.json" above
        // goes through the normal one.
        Assets.RegisterMultiAssetFormat(".clips.json", AnimationClipReader.ReadCharacterClips);
        Assets.Register(".ui.json", LayoutFile.Read);
        Assets.Register(".sprite.json", SpriteReader.Read);
        // This ending is registered twice, here with a reader of Sprite and below with one of
        // Texture.
        Assets.Register(".png", Sprite.ReadPng);
        Assets.Register(".png", Texture.Read);
        Assets.Register(".sheet.json", SpriteSet.Read);
        Assets.Register(".sound.json", SoundDefinitionReader.Read);
        Assets.Register(".wav", Sound.ReadWav);
        Assets.Register(".mixer.json", Mixer.Read);
    }
}
