/*
 * Checks that ranges in successive rows join up: the begin of a row must be one more than the end
 * of the row before it. Check finds the fields through CountsOnAttribute and keeps the previous
 * row for each type, so one instance must get the rows of a table in their order.
 */
using System.Reflection;
using Frameward.Game.Config;

namespace Frameward.ContentPipeline;

/// <summary>Looks for gaps between the rows of tables that count on.</summary>
internal sealed class SequenceChecker
{
    private readonly Dictionary<Type, (FieldInfo Begin, FieldInfo End)[]> _fields = [];
    private readonly Dictionary<Type, object> _before = [];

    public IEnumerable<(string Path, string Text)> Check(object row)
    {
        var type = row.GetType();
        // Without a From name, a field is its own end, so a single column must rise by 1 in each
        // row.
        if (!_fields.TryGetValue(type, out var fields))
            _fields.Add(type, fields = [.. type.GetFields().Where(field => field.IsDefined(typeof(CountsOnAttribute)))
                .Select(field => (field, type.GetField(field.GetCustomAttribute<CountsOnAttribute>()!.From ?? field.Name)!))]);
        if (fields.Length == 0)
            return [];
        // Taking the row out here lets Add below succeed, and after a broken row the next one is
        // compared with nothing.
        _before.Remove(type, out object? before);
        var faults = new List<(string, string)>();
        bool isWhole = true;
        foreach (var (begin, end) in fields)
        {
            int first = (int)begin.GetValue(row)!;
            if (before != null && (int)end.GetValue(before)! + 1 is var next && next != first)
                faults.Add((begin.Name, $"{next} belongs here: the rows count on without a gap"));
            if ((int)end.GetValue(row)! >= first)
                continue;
            isWhole = false;
            faults.Add((end.Name, $"it ends before it begins, with {first}"));
        }
        if (isWhole) // else nobody knows where the next one begins
            _before.Add(type, row);
        return faults;
    }
}
