using Newtonsoft.Json.Linq;

namespace Frameward.App.Tests.Soak;

/// <summary>Puts flower beds, jars and urns about the sample's rooms: who fights by himself gives up most easily where something is in his way.</summary>
internal static class Furniture
{
    private const string Folder = "Config/LevelScene/";
    private const float Cell = 0.5f;
    private const int MostBeds = 6, FirstId = 9000;

    /// <summary>The scene files of all rooms, by their path without ending.</summary>
    public static Dictionary<string, string> Arrange(Random dice) => Directory.GetFiles($"{ContentPackage.FindSources()}/{Folder}")
        .Select(file => Folder + Path.GetFileNameWithoutExtension(file)).Order()
        .ToDictionary(path => path, path => Furnish(JObject.Parse(SampleFiles.Read(path)!), dice));

    private static string Furnish(JObject room, Random dice)
    {
        if (room.SelectToken("PhaseGroups[0].Phases[0]") is not JObject first)
            return room.ToString();
        float left = (float)room["XSize"]![0]!, front = (float)room["YSize"]![1]!;
        int width = (int)(((float)room["XSize"]![1]! - left) / Cell), depth = (int)(((float)room["YSize"]![0]! - front) / Cell);
        var cells = room["blocks"]?.ToObject<int[][]>() ?? [.. Enumerable.Range(0, width).Select(_ => new int[depth])];
        var shown = (JArray)(first["entityIds"] ??= new JArray());
        var things = (JArray)(room["Entitys"] ??= new JArray());
        // A cell is kept free round whatever stands there, so that there is always a way, and round wherever somebody appears or leaves.
        var kept = room.SelectTokens("$..Position").Select(place => (X: ((float)place[0]! - left) / Cell, Z: ((float)place[2]! - front) / Cell)).ToList();
        for (int x = 0; x < width; x++)
            for (int z = 0; z < depth; z++)
                if (cells[x][z] != 0)
                    kept.Add((x + 0.5f, z + 0.5f));

        for (int bed = dice.Next(MostBeds + 1); bed > 0; bed--)
        {
            var (wide, deep) = dice.Next(2) == 0 ? (dice.Next(1, 9), dice.Next(1, 3)) : (dice.Next(1, 3), dice.Next(1, 6));
            int x = dice.Next(width - wide + 1), z = dice.Next(depth - deep + 1);
            var taken = new List<(float, float)>();
            if (IsFree(x, z, wide, deep))
                for (int cell = 0; cell < wide * deep; cell++)
                {
                    cells[x + cell % wide][z + cell / wide] = 1;
                    taken.Add((x + cell % wide + 0.5f, z + cell / wide + 0.5f));
                }

            // A jar behind it or before it is in the way of who lines up for a blow.
            var (jarX, jarZ, kind) = (x + dice.Next(wide), dice.Next(2) == 0 ? z - 1 : z + deep, dice.Next(1, 3));
            if (jarZ >= 0 && jarZ < depth && IsFree(jarX, jarZ, 1, 1))
            {
                taken.Add((jarX + 0.5f, jarZ + 0.5f));
                shown.Add(FirstId + bed);
                float[] place = [left + (jarX + 0.5f) * Cell, 0, front + (jarZ + 0.5f) * Cell];
                things.Add(JObject.FromObject(new { Globalid = FirstId + bed, Type = 2, Resid = kind, Position = place }));
            }
            kept.AddRange(taken);
        }
        room["blocks"] = JToken.FromObject(cells);
        return room.ToString();

        bool IsFree(int x, int z, int wide, int deep) =>
            !kept.Exists(place => place.X > x - 1 && place.X < x + wide + 1 && place.Z > z - 1 && place.Z < z + deep + 1);
    }
}
