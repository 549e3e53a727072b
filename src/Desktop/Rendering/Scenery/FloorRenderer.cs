/*
 * Draws the floor as one unit square that the vertex shader stretches to the floor's area, so the
 * same mesh serves floors of any size. The fragment shader combines the stone texture with two
 * shadow masks, a lamp, darkening towards the front and fog. Prepare fills the texture cache ahead
 * of time, and Draw fetches from the same cache. The constructor loads graphics resources, so the
 * window must exist before an instance is created.
 */
using System.Numerics;
using Raylib_cs;

namespace Frameward.Desktop.Rendering.Scenery;

/// <summary>Draws the floor with shadows and dynamic lighting.</summary>
internal sealed unsafe class FloorRenderer
{
    /// <summary>
    /// The spot uniform holds the left edge, the back edge, the width and the depth. With spot =
    /// (-10, -8, 20, 10), the vertex (1, 0, 1) lands at x = 10, z = 2.
    /// </summary>
    private const string VertexShaderSource = """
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
    /// An area holds the centre and half the extent of a mask, so offsets from -1 to 1 map to
    /// texture coordinates from 0 to 1. Taking the larger of both shadows keeps overlaps from
    /// darkening twice. Lamp light falls off with the square: halfway to its range, the factor is
    /// 0.25 * 1.6 = 0.4. A range of 0 skips the lamp and the division by it.
    /// </summary>
    private const string FragmentShaderSource = """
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
        uniform float haze;
        uniform vec4 lamp;
        uniform vec3 lampColor;
        out vec4 result;

        // Returns 0 to the left and right of the area that the mask covers.
        float readShadow(sampler2D mask, vec4 area)
        {
            vec2 offset = (place.xz - area.xy) / area.zw;
            return abs(offset.x) < 1.0 ? texture(mask, offset * 0.5 + 0.5).r : 0.0;
        }

        void main()
        {
            vec3 stone = texture(texture0, (place.xz - spot.xy) / tile).rgb;
            float shadow = max(readShadow(texture1, movingArea), readShadow(texture2, stillArea));
            vec3 color = stone * mix(sunlight, shade, shadow);

            if (lamp.w > 0.0)
            {
                float near = clamp(1.0 - length(lamp.xyz - place) / lamp.w, 0.0, 1.0);
                color += stone * lampColor * near * near * 1.6;
            }

            // Darken the floor towards the front. If there is fog, blend the back of the floor with the fog colour.
            float depth = (place.z - spot.y) / spot.w;
            color *= mix(1.0, 0.36, smoothstep(0.46, 0.87, depth));
            color = mix(color, mist, haze * smoothstep(0.18, -0.03, depth));
            result = vec4(color, 1.0);
        }
        """;

    private readonly Shader _shader = Raylib.LoadShaderFromMemory(VertexShaderSource, FragmentShaderSource);
    private readonly Mesh _mesh = CreateMesh();
    private readonly LruCache<SceneryElement, Texture2D> _textures = new(FloorTexturePainter.CreateTexture, Raylib.UnloadTexture);
    /// <summary>
    /// Not readonly, because Draw passes the material by reference to change its textures.
    /// </summary>
    private Material _material = Raylib.LoadMaterialDefault();

    public FloorRenderer()
    {
        _material.Shader = _shader;
        // The tile size is the same for every floor, so it is set once here rather than on each
        // draw.
        _shader.SetUniform("tile", new Vector2(FloorTexturePainter.TileWidth, FloorTexturePainter.TileDepth), ShaderUniformDataType.Vec2);
    }

    public void Prepare(Floor floor) => _textures.Get(floor.Surface);

    public void Draw(Floor floor, in SceneLighting lighting, in DynamicLight dynamicLight, ShadowMask movingShadows, ShadowMask staticShadows)
    {
        // DrawMesh draws at once, while Raylib collects other shapes in a batch. Without this
        // flush, shapes submitted earlier would be drawn after the floor.
        Rlgl.DrawRenderBatchActive();
        _shader.SetUniform("movingArea", movingShadows.CoveredArea, ShaderUniformDataType.Vec4);
        _shader.SetUniform("stillArea", staticShadows.CoveredArea, ShaderUniformDataType.Vec4);
        _shader.SetUniform("sunlight", lighting.KeyColor * new Vector3(1.20f, 1.02f, 1.0f), ShaderUniformDataType.Vec3);
        _shader.SetUniform("shade", lighting.AmbientColor * new Vector3(1.12f, 1.18f, 1.08f), ShaderUniformDataType.Vec3);
        _shader.SetUniform("mist", lighting.FogColor * 1.2f, ShaderUniformDataType.Vec3);
        // A haze of 0 makes the last blend in the shader leave the colour unchanged, whatever the
        // mist colour is.
        _shader.SetUniform("haze", lighting.HasFog ? 0.55f : 0, ShaderUniformDataType.Float);
        _shader.SetUniform("lamp", new Vector4(dynamicLight.Position, dynamicLight.Range), ShaderUniformDataType.Vec4);
        _shader.SetUniform("lampColor", dynamicLight.Color, ShaderUniformDataType.Vec3);
        // Raylib binds the albedo, specular and normal maps to texture0, texture1 and texture2.
        // The last two slots merely carry the shadow masks here.
        Raylib.SetMaterialTexture(ref _material, MaterialMapIndex.Specular, movingShadows.Texture);
        Raylib.SetMaterialTexture(ref _material, MaterialMapIndex.Normal, staticShadows.Texture);
        // Depth is negated for render space: a floor from -10 to 10 with its back at 8 and its
        // front at -2 gives (-10, -8, 20, 10).
        _shader.SetUniform("spot", GetFloorArea(floor), ShaderUniformDataType.Vec4);
        Raylib.SetMaterialTexture(ref _material, MaterialMapIndex.Albedo, _textures.Get(floor.Surface));
        Raylib.DrawMesh(_mesh, _material, Matrix4x4.Identity);
    }

    /// <summary>Returns the floor area in render space: the back left corner, the width and the depth.</summary>
    private static Vector4 GetFloorArea(Floor floor) => new(floor.Left, -floor.Back, floor.Right - floor.Left, floor.Back - floor.Front);

    private static Mesh CreateMesh()
    {
        var mesh = new Mesh(4, 2);
        // The buffers must be allocated before the copies below write to them.
        mesh.AllocVertices();
        mesh.AllocIndices();
        ((Vector3[])[new(0, 0, 0), new(0, 0, 1), new(1, 0, 1), new(1, 0, 0)]).CopyTo(mesh.VerticesAs<Vector3>());
        ((ushort[])[0, 1, 2, 0, 2, 3]).CopyTo(mesh.IndicesAs<ushort>());
        // Uploading stores the buffer handles in the mesh, so it has to be passed by reference and
        // returned afterwards.
        Raylib.UploadMesh(ref mesh, false);
        return mesh;
    }
}
