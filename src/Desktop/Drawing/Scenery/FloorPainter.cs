/*
 * Draws a floor as one flat rectangle of tiled stone, with shadows, lamplight and depth shading
 * worked out per pixel. One unit square, made at construction, serves floors of different sizes
 * because the vertex shader stretches it by the spot uniform. Prepare can be called ahead to ask
 * the cache for the stone texture that Draw will need. Draw hands the light and both shadow masks
 * to the shader before it issues the mesh.
 */
using System.Numerics;
using Raylib_cs;

namespace Frameward.Desktop.Drawing.Scenery;

/// <summary>Draws the floor with the shadows and lights that fall on them.</summary>
internal sealed unsafe class FloorPainter
{
    /// <summary>
    /// The uniform spot holds the left back corner in xy and the size in zw. With Left -10, Right
    /// 10, Back 6 and Front -2 it is (-10, -6, 20, 8), so the mesh corner (1, 0, 1) lands at x 10,
    /// z 2: right and front.
    /// </summary>
    private const string Vertex = """
        #version 330
        in vec3 vertexPosition;
        uniform mat4 mvp;
        uniform vec4 spot;
        out vec3 place;

        void main()
        {
            place = vec3(spot.x + vertexPosition.x * spot.z, 0.0, spot.y + vertexPosition.z * spot.w);
            gl_Position = mvp * vec4(place + vec3(0.0, vertexPosition.y, 0.0), 1.0);
        }
        """;

    /// <summary>
    /// An area holds a mask's centre in xy and half its size in zw. The stronger of the two shadows
    /// wins, so 0.6 and 0.5 give 0.6 and an overlap is not darkened twice. Depth is 0 at the back
    /// and 1 at the front. Testing lamp.w avoids a division by zero for a lamp without reach.
    /// </summary>
    private const string Fragment = """
        #version 330
        in vec3 place;
        uniform sampler2D texture0;
        uniform sampler2D texture1;
        uniform sampler2D texture2;
        uniform vec2 tile;
        uniform vec4 spot;
        uniform vec4 movingArea;
        uniform vec4 stillArea;
        uniform vec3 sunlight;
        uniform vec3 shade;
        uniform vec3 mist;
        uniform vec4 lamp;
        uniform vec3 lampColor;
        out vec4 result;

        void main()
        {
            vec3 stone = texture(texture0, (place.xz - spot.xy) / tile).rgb;
            float shadow = texture(texture1, (place.xz - movingArea.xy) / movingArea.zw * 0.5 + 0.5).r;
            shadow = max(shadow, texture(texture2, (place.xz - stillArea.xy) / stillArea.zw * 0.5 + 0.5).r);
            vec3 color = stone * mix(sunlight, shade, shadow);

            if (lamp.w > 0.0)
            {
                float near = clamp(1.0 - length(lamp.xyz - place) / lamp.w, 0.0, 1.0);
                color += stone * lampColor * near * near * 1.6;
            }

            // The front sinks into the dark, the back into the haze.
            float depth = (place.z - spot.y) / spot.w;
            color *= mix(1.0, 0.36, smoothstep(0.46, 0.87, depth));
            color = mix(color, mist, 0.55 * smoothstep(0.18, -0.03, depth));
            result = vec4(color, 1.0);
        }
        """;

    private readonly Shader _shader = Raylib.LoadShaderFromMemory(Vertex, Fragment);
    private readonly Mesh _mesh = MakeMesh();
    private readonly Recent<Stroke, Texture2D> _stones = new(StonePainter.Paint, Raylib.UnloadTexture);
    private Material _material = Raylib.LoadMaterialDefault();

    public FloorPainter()
    {
        _material.Shader = _shader;
        _shader.Set("tile", new Vector2(StonePainter.TileWidth, StonePainter.TileDepth), ShaderUniformDataType.Vec2);
    }

    public void Prepare(Floor floor) => _stones.Get(floor.Surface);

    public void Draw(Floor floor, in Daylight day, in Glow lamp, ShadowMask moving, ShadowMask still)
    {
        // DrawMesh draws at once, while raylib's shapes wait in a batch, so the batch is flushed
        // first to keep the order.
        Rlgl.DrawRenderBatchActive();
        _shader.Set("movingArea", moving.Area, ShaderUniformDataType.Vec4);
        _shader.Set("stillArea", still.Area, ShaderUniformDataType.Vec4);
        _shader.Set("sunlight", day.KeyColor * new Vector3(1.20f, 1.02f, 1.0f), ShaderUniformDataType.Vec3);
        _shader.Set("shade", day.Shade * new Vector3(1.12f, 1.18f, 1.08f), ShaderUniformDataType.Vec3);
        _shader.Set("mist", day.Mist * 1.2f, ShaderUniformDataType.Vec3);
        _shader.Set("lamp", new Vector4(lamp.At, lamp.Reach), ShaderUniformDataType.Vec4);
        _shader.Set("lampColor", lamp.Color, ShaderUniformDataType.Vec3);
        // The slots carry shadow masks here: raylib feeds specular to texture1, normal to texture2
        // and albedo to texture0.
        Raylib.SetMaterialTexture(ref _material, MaterialMapIndex.Specular, moving.Texture);
        Raylib.SetMaterialTexture(ref _material, MaterialMapIndex.Normal, still.Texture);
        _shader.Set("spot", Spot(floor), ShaderUniformDataType.Vec4);
        Raylib.SetMaterialTexture(ref _material, MaterialMapIndex.Albedo, _stones.Get(floor.Surface));
        Raylib.DrawMesh(_mesh, _material, Matrix4x4.Identity);
    }

    /// <summary>Its left back corner, length and depth, in drawing axes.</summary>
    private static Vector4 Spot(Floor floor) => new(floor.Left, -floor.Back, floor.Right - floor.Left, floor.Back - floor.Front);

    /// <summary>
    /// The corners run counterclockwise seen from above, so backface culling keeps the upper side.
    /// </summary>
    private static Mesh MakeMesh()
    {
        var mesh = new Mesh(4, 2);
        mesh.AllocVertices();
        mesh.AllocIndices();
        ((Vector3[])[new(0, 0, 0), new(0, 0, 1), new(1, 0, 1), new(1, 0, 0)]).CopyTo(mesh.VerticesAs<Vector3>());
        ((ushort[])[0, 1, 2, 0, 2, 3]).CopyTo(mesh.IndicesAs<ushort>());
        Raylib.UploadMesh(ref mesh, false);
        return mesh;
    }
}
