using System.Numerics;
using Raylib_cs;

namespace Frameward.Desktop.Rendering.UserInterface;

/// <summary>Renders portraits of 3D models for the UI.</summary>
internal sealed class PortraitRenderer(SceneRenderer scene)
{
    private const float CameraDistance = 5;

    /// <summary>The texture size in pixels. It is larger than the displayed size, which smooths the edges.</summary>
    private const int Size = 384;

    private readonly Dictionary<Portrait, RenderTexture2D> _textures = [];
    private readonly Queue<Portrait> _queue = [];

    /// <summary>Returns the texture of a portrait, flipped vertically. The texture is blank until <see cref="RenderNext"/> has rendered the portrait.</summary>
    public Texture2D Get(Portrait portrait)
    {
        if (_textures.TryGetValue(portrait, out RenderTexture2D existing))
            return existing.Texture;
        _queue.Enqueue(portrait);
        return (_textures[portrait] = Raylib.LoadRenderTexture(Size, Size)).Texture;
    }

    /// <summary>Renders the next portrait in the queue. Only one is rendered per frame to avoid stutter.</summary>
    public void RenderNext()
    {
        if (_queue.TryDequeue(out Portrait? portrait))
            Render(portrait, _textures[portrait]);
    }

    private void Render(Portrait portrait, RenderTexture2D target)
    {
        if (Assets.LoadReferencedAsset<Prefab>(portrait.Model) is not { } prefab)
            return;
        SceneObject subject = prefab.Instantiate();
        if (portrait.FacesLeft)
            subject.EulerAngles = new Vec3(0, 270, 0);
        if (subject.Get<ModelInstance>() is { Model: { } model } view && model.FindJointIndex(portrait.Joint) is var joint and >= 0)
        {
            ReadOnlySpan<Matrix4x4> joints = view.UpdateJointMatrices();
            Vector3 head = joints[joint].Translation + new Vector3(0, portrait.VerticalOffset, 0),
                from = head + new Vector3(portrait.FacesLeft ? -1.2f : 1.2f, 0.2f, CameraDistance);
            Matrix4x4 projection = Matrix4x4.CreatePerspectiveFieldOfView(2 * MathF.Atan(portrait.Height / 2 / CameraDistance), 1, 1, 20);
            var viewpoint = new Viewpoint(from, head - from, Vector3.UnitY, projection);
            Raylib.BeginTextureMode(target);
            Raylib.ClearBackground(Color.Blank);
            scene.DrawSingleModel(model, joints, viewpoint, Size);
            Raylib.EndTextureMode();
            Texture2D texture = target.Texture;
            Raylib.GenTextureMipmaps(ref texture);
            Raylib.SetTextureFilter(texture, TextureFilter.Trilinear);
            Raylib.SetTextureWrap(texture, TextureWrap.Clamp);
        }
        subject.DestroyNow();
    }
}
