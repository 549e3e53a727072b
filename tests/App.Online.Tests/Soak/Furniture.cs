using Newtonsoft.Json.Linq;

namespace Frameward.App.Tests.Soak;

/// <summary>Puts flower beds, jars and urns about the sample's rooms: who fights by himself gives up most easily where something is in his way.</summary>
internal static class Furniture
{
    private const string Folder = "Config/LevelScene/";
    private const float Cell = 0.5f;
    private const int MostBeds = 4, MostJars = 3, FirstId = 9001;

    /// <summary>The scene files of all rooms, by their path without ending.</summary>
    public static Dictionary<string, string> Arrange(Random dice) => Directory.GetFiles($"{ContentPackage.FindSources()}/{Folder}")
        .Select(file => Folder + Path.GetFileNameWithoutExtension(file)).Order()
        .ToDictionary(path => path, path => Furnish(JObject.Parse(SampleFiles.Read(path)!), dice));

    private static string Furnish(JObject room, Random dice)
    {
        float left = (float)room["XSize"]![0]!, front = (float)room["YSize"]![1]!;
        int width = (int)(((float)room["XSize"]![1]! - left) / Cell), depth = (int)(((float)room["YSize"]![0]! - front) / Cell);
        var cells = room["blocks"]?.ToObject<int[][]>() ?? [.. Enumerable.Range(0, width).Select(_ => new int[depth])];
        // A cell is kept free round wherever somebody appears or leaves, and round what stands there already.
        var kept = room.SelectTokens("$..Position").Select(place => (X: ((float)place[0]! - left) / Cell, Z: ((float)place[2]! - front) / Cell)).ToList();

        for (int beds = dice.Next(MostBeds + 1); beds > 0; beds--)
        {
            int wide = dice.Next(1, 5), deep = dice.Next(1, 3), x = dice.Next(width - wide + 1), z = dice.Next(depth - deep + 1);
            if (IsFree(x, z, wide, deep))
                for (int cell = 0; cell < wide * deep; cell++)
                    cells[x + cell % wide][z + cell / wide] = 1;
        }
        room["blocks"] = JToken.FromObject(cells);

        if (room.SelectToken("PhaseGroups[0].Phases[0].entityIds") is JArray entities)
            for (int jar = dice.Next(MostJars + 1); jar > 0; jar--)
            {
                int kind = dice.Next(1, 3), x = dice.Next(width), z = dice.Next(depth);
                if (!IsFree(x, z, 1, 1) || cells[x][z] != 0)
                    continue;
                entities.Add(FirstId + jar);
                float[] place = [left + (x + 0.5f) * Cell, 0, front + (z + 0.5f) * Cell];
                ((JArray)room["Entitys"]!).Add(JObject.FromObject(new { Globalid = FirstId + jar, Type = 2, Resid = kind, Position = place }));
            }
        return room.ToString();

        bool IsFree(int x, int z, int wide, int deep) =>
            !kept.Exists(place => place.X > x - 1 && place.X < x + wide + 1 && place.Z > z - 1 && place.Z < z + deep + 1);
    }
}
