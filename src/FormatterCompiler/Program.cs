using System.Reflection;
using System.Runtime.Loader;
using System.Runtime.Serialization;
using Corvel.FormatterCompiler;
using MessagePack;

// Compiles the formatters of an assembly's data contracts. What the assembly refers to lies in the folders.
if (args is not [var source, var output, var folders])
{
    Console.Error.WriteLine("formatters ASSEMBLY OUTPUT FOLDER;FOLDER;..");
    return 1;
}
source = Path.GetFullPath(source);
AssemblyLoadContext.Default.Resolving += AotMessagePackCompiler.CreateAssemblyResolver([
    Path.GetDirectoryName(source)!,
    .. folders.Split(';'),
]);
var assembly = AssemblyLoadContext.Default.LoadFromAssemblyPath(source);
Type[] types =
[
    .. assembly
        .GetTypes()
        .Where(t => !t.IsAbstract && !t.ContainsGenericParameters && !t.IsNestedPrivate)
        .Where(t => t.IsDefined(typeof(DataContractAttribute), false) || t.IsDefined(typeof(MessagePackObjectAttribute), false))
        .OrderBy(t => t.FullName, StringComparer.Ordinal),
];
AotMessagePackCompiler.CreateAssembly(Path.GetFileName(output), assembly.GetName().Version ?? new Version(1, 0), types, output, true);
return 0;
