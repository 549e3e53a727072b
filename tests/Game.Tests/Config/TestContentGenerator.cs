/*
 * Fills records with generated values and writes them as JSON table files. Write goes through
 * DataManager.InitList and gets the rows of each table from CreateRows. That method calls
 * CreateTestValue, which calls itself for nested fields and items. A counter passed by reference
 * runs through these calls, so the values depend only on the types and the starting number.
 */
using System.Collections;
using System.Reflection;

namespace Frameward.Game.Tests.Config;

/// <summary>Generates content files in which each table has the given number of rows, with a value in every field.</summary>
public static class TestContentGenerator
{
    public static void Write(string folder, int rows)
    {
        Directory.CreateDirectory(folder + "/Config/Json");
        File.WriteAllText(folder + "/Config/Json/BattleGlobalConfig.json", """{"runSpeedFactor": 1000, "getUpDurations": [300, 400, 350]}""");
        foreach (var type in DataManager.InitList)
        {
            var table = (ConfigContainer)Activator.CreateInstance(type)!;
            table.Init();
            // A table without a row type gets no file, and of several file names only the first is
            // used.
            if (table.GetRowType() is { } rowType)
                File.WriteAllText($"{folder}/Config/Json/{table.AllJsons[0]}.json",
                    JsonConvert.SerializeObject(CreateRows(table, rowType, rows), Formatting.Indented));
        }
    }

    /// <summary>Creates a record with a value in every field. Adjacent fields have different values, so that tests detect swapped fields.</summary>
    public static object CreateTestValue(Type type, ref int number)
    {
        number++;
        // The number 1 gives -463 and 14 gives 18, so both signs occur.
        if (type == typeof(int))
            return number * 37 - 500;
        // Eighths are exact in binary, so 3 gives exactly 0.375 and rounding does not disturb
        // comparisons.
        if (type == typeof(float))
            return number / 8f;
        if (type == typeof(bool))
            return number % 2 == 0;
        if (type == typeof(string))
            return $"{number}:{number}"; // one table requires the form "type:value"
        if (type.IsEnum)
            return Enum.GetValues(type).GetValue(number % Enum.GetValues(type).Length)!;
        if (type.IsArray)
        {
            var items = Array.CreateInstance(type.GetElementType()!, 3);
            for (int i = 0; i < items.Length; i++)
                items.SetValue(CreateTestValue(type.GetElementType()!, ref number), i);
            return items;
        }
        object record = Activator.CreateInstance(type)!;
        if (record is IList list)
        {
            for (int i = 0; i < 2; i++)
                list.Add(CreateTestValue(type.GetGenericArguments()[0], ref number));
            return list;
        }
        if (record is IDictionary entries)
        {
            for (int i = 0; i < 2; i++)
                entries.Add(CreateTestValue(typeof(int), ref number), CreateTestValue(type.GetGenericArguments()[1], ref number));
            return entries;
        }
        // Simple values, arrays, lists and dictionaries have returned above, so only records get
        // here. A record type must not contain itself, since the recursion ends only at simple
        // values.
        foreach (var field in type.GetFields(BindingFlags.Instance | BindingFlags.Public))
            field.SetValue(record, CreateTestValue(field.FieldType, ref number));
        return record;
    }

    private static ArrayList CreateRows(ConfigContainer table, Type rowType, int count)
    {
        var rows = new ArrayList();
        int number = 0;
        for (int i = 1; i <= count; i++)
        {
            object row = CreateTestValue(rowType, ref number);
            // Key fields are overwritten with the row number to make the keys unique: in row 2,
            // each key field holds 2.
            foreach (string key in table.DbHeaders)
                rowType.GetField(key)!.SetValue(row, i);
            rows.Add(row);
        }
        return rows;
    }
}
