using Newtonsoft.Json.Linq;

namespace Frameward.App.Tests.Soak;

/// <summary>Adds random obstacles to the rooms of the sample game, to find bugs that make units get stuck.</summary>
internal static class RandomObstacleGenerator
{
    private const string SceneFolder = "Config/LevelScene/";
    private const float CellSize = 0.5f;
    private const int MaxBlocks = 6, FirstEntityId = 9000;

    /// <summary>Returns the contents of all scene files with random obstacles added, keyed by path without extension.</summary>
    public static Dictionary<string, string> CreateSceneVariants(Random random) =>
        Directory.GetFiles($"{ContentPackage.FindContentSourceFolder()}/{SceneFolder}")
        .Select(file => SceneFolder + Path.GetFileNameWithoutExtension(file)).Order()
        .ToDictionary(path => path, path => AddObstacles(JObject.Parse(SampleFiles.Read(path)!), random));

    private static string AddObstacles(JObject scene, Random random)
    {
        if (scene.SelectToken("PhaseGroups[0].Phases[0]") is not JObject firstPhase)
            return scene.ToString();
        float left = (float)scene["XSize"]![0]!, front = (float)scene["YSize"]![1]!;
        int width = (int)(((float)scene["XSize"]![1]! - left) / CellSize), depth = (int)(((float)scene["YSize"]![0]! - front) / CellSize);
        var cells = scene["blocks"]?.ToObject<int[][]>() ?? [.. Enumerable.Range(0, width).Select(_ => new int[depth])];
        var phaseEntityIds = (JArray)(firstPhase["entityIds"] ??= new JArray());
        var entities = (JArray)(scene["Entitys"] ??= new JArray());
        // Keep new obstacles one cell away from all other objects, so that paths are never blocked.
        var reservedCells = scene.SelectTokens("$..Position")
            .Select(place => (X: ((float)place[0]! - left) / CellSize, Z: ((float)place[2]! - front) / CellSize)).ToList();
        for (int x = 0; x < width; x++)
            for (int z = 0; z < depth; z++)
                if (cells[x][z] != 0)
                    reservedCells.Add((x + 0.5f, z + 0.5f));

        for (int block = random.Next(MaxBlocks + 1); block > 0; block--)
        {
            var (wide, deep) = random.Next(2) == 0 ? (random.Next(1, 9), random.Next(1, 3)) : (random.Next(1, 3), random.Next(1, 6));
            int x = random.Next(width - wide + 1), z = random.Next(depth - deep + 1);
            var newCells = new List<(float, float)>();
            if (IsFree(x, z, wide, deep))
                for (int cell = 0; cell < wide * deep; cell++)
                {
                    cells[x + cell % wide][z + cell / wide] = 1;
                    newCells.Add((x + cell % wide + 0.5f, z + cell / wide + 0.5f));
                }

            // Place a jar directly in front of or behind the block, where units are likely to attack it.
            var (jarX, jarZ, kind) = (x + random.Next(wide), random.Next(2) == 0 ? z - 1 : z + deep, random.Next(1, 3));
            if (jarZ >= 0 && jarZ < depth && IsFree(jarX, jarZ, 1, 1))
            {
                newCells.Add((jarX + 0.5f, jarZ + 0.5f));
                phaseEntityIds.Add(FirstEntityId + block);
                float[] place = [left + (jarX + 0.5f) * CellSize, 0, front + (jarZ + 0.5f) * CellSize];
                entities.Add(JObject.FromObject(new { Globalid = FirstEntityId + block, Type = 2, Resid = kind, Position = place }));
            }
            reservedCells.AddRange(newCells);
        }
        scene["blocks"] = JToken.FromObject(cells);
        return scene.ToString();

        bool IsFree(int x, int z, int wide, int deep) =>
            !reservedCells.Exists(place => place.X > x - 1 && place.X < x + wide + 1 && place.Z > z - 1 && place.Z < z + deep + 1);
    }
}
