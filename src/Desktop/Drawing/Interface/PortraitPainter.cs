using System.Numerics;
using Raylib_cs;

namespace Frameward.Desktop.Drawing.Interface;

/// <summary>Takes pictures of models' heads for the interface.</summary>
internal sealed class PortraitPainter(ScenePainter scene)
{
    private const float Distance = 5;

    /// <summary>Pictures are taken larger than they are shown, which smooths their edges.</summary>
    private const int Size = 384;

    private readonly Dictionary<Portrait, RenderTexture2D> _pictures = [];
    private readonly Queue<Portrait> _wanted = [];

    /// <summary>The picture, upside down. It is empty until one of the next frames begins: none can be taken while the interface is drawn.</summary>
    public Texture2D Get(Portrait portrait)
    {
        if (_pictures.TryGetValue(portrait, out RenderTexture2D known))
            return known.Texture;
        _wanted.Enqueue(portrait);
        return (_pictures[portrait] = Raylib.LoadRenderTexture(Size, Size)).Texture;
    }

    /// <summary>Takes one picture: several in a frame would halt it.</summary>
    public void PaintNext()
    {
        if (_wanted.TryDequeue(out Portrait? portrait))
            Paint(portrait, _pictures[portrait]);
    }

    private void Paint(Portrait portrait, RenderTexture2D into)
    {
        if (Assets.LoadReference<Prefab>(portrait.Model) is not { } template)
            return;
        SceneObject sitter = template.Instantiate();
        if (portrait.Left)
            sitter.EulerAngles = new Vec3(0, 270, 0);
        if (sitter.Get<ModelInstance>() is { Model: { } model } view && model.FindJoint(portrait.Joint) is var joint and >= 0)
        {
            ReadOnlySpan<Matrix4x4> joints = view.GetJointMatrices();
            Vector3 head = joints[joint].Translation + new Vector3(0, portrait.Rise, 0),
                from = head + new Vector3(portrait.Left ? -1.2f : 1.2f, 0.2f, Distance);
            Matrix4x4 lens = Matrix4x4.CreatePerspectiveFieldOfView(2 * MathF.Atan(portrait.Height / 2 / Distance), 1, 1, 20);
            var eye = new Eye(from, head - from, Vector3.UnitY, lens);
            Raylib.BeginTextureMode(into);
            Raylib.ClearBackground(Color.Blank);
            scene.DrawAlone(model, joints, eye, Size);
            Raylib.EndTextureMode();
            Texture2D texture = into.Texture;
            Raylib.GenTextureMipmaps(ref texture);
            Raylib.SetTextureFilter(texture, TextureFilter.Trilinear);
            Raylib.SetTextureWrap(texture, TextureWrap.Clamp);
        }
        sitter.DestroyNow();
    }
}
