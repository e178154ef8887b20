/*
 * Plans the steps whose source list differs from their stamp, writes the files whose fingerprint
 * changed or that are gone, and then records the result. Planning and writing each run in parallel
 * and meet in concurrent collections; the closing loop runs alone after both. Each step has two
 * records in content/built: .sources, the source list of its last complete run, and .made, the
 * path and fingerprint of its built files. The stamp is written last, so a step that fails keeps
 * its old one or none.
 */
using System.Collections.Concurrent;
using System.Diagnostics;
using System.Globalization;

namespace Amberlea.ContentBuild;

/// <summary>Runs the steps whose sources changed, and of these only the files that come out differently.</summary>
public sealed class ContentBuilder(ContentTree content, IReadOnlyList<IContentStep> steps, TextWriter output)
{
    /// <summary>
    /// Stands in each source list, so another build of this tool makes all steps plan again.
    /// </summary>
    private static readonly string TOOL = typeof(ContentBuilder).Module.ModuleVersionId.ToString();

    /// <returns>The errors, each naming a file; none when all is built.</returns>
    public IReadOnlyList<string> Run()
    {
        Directory.CreateDirectory(content.Built);
        var errors = new ConcurrentQueue<string>();
        // The list is taken before planning and later stamped as it is here, so a source edited
        // during the build differs from the stamp next time.
        var changed = steps.Select(step => (step, sources: SourceList(step))).Where(s => !IsCurrent(s.step, s.sources)).ToList();
        if (changed.Count == 0)
            return [];

        var clock = Stopwatch.StartNew();
        var jobs = new ConcurrentQueue<(IContentStep Step, BuiltFile File)>();
        var plans = new ConcurrentDictionary<IContentStep, IReadOnlyList<BuiltFile>>();
        Parallel.ForEach(changed, s => Guard(s.step, errors, () =>
        {
            // A plan may be lazy, as that of SkeletonStep is. ToList runs it here, where Guard
            // catches its errors.
            var plan = s.step.Plan(content).ToList();
            var made = ReadMade(s.step);
            // A path without a record gives null, which equals no fingerprint, so new files are
            // built too.
            foreach (var file in plan
                .Where(f => made.GetValueOrDefault(f.Path) != f.Fingerprint || !File.Exists(content.Output(s.step, f.Path))))
                jobs.Enqueue((s.step, file));
            // Set only after a whole plan: a step that threw has no entry, and the closing loop
            // leaves its files and records alone.
            plans[s.step] = plan;
        }));

        var shared = new SharedFiles();
        var written = new ConcurrentDictionary<(IContentStep, string), bool>();
        using var progress = new BuildProgress(output, jobs.Count);
        var byWeight = jobs.OrderByDescending(j => j.File.Weight).ToList();
        var eachCore = new ParallelOptions { MaxDegreeOfParallelism = Environment.ProcessorCount };
        // Without buffering, each core takes one job at a time in list order. Weights 9, 5 and 1
        // on two cores start 9 and 5, and 1 goes to whichever is free first. Ranges shared out
        // beforehand would lose that order.
        Parallel.ForEach(Partitioner.Create(byWeight, EnumerablePartitionerOptions.NoBuffering), eachCore, job =>
        {
            Guard(job.Step, errors, () =>
            {
                var path = content.Output(job.Step, job.File.Path);
                Directory.CreateDirectory(Path.GetDirectoryName(path)!);
                // Written beside its place and then moved, so a broken write leaves nothing half
                // done under the final name.
                shared.Take(job.Step.Folder, job.File, path + ".new");
                File.Move(path + ".new", path, overwrite: true);
                written[(job.Step, job.File.Path)] = true;
            });
            // Outside the guard, so failed files count too and the progress reaches its total.
            progress.Done($"{job.Step.Folder}/{job.File.Path}");
        });

        foreach (var (step, plan) in plans)
        {
            // Jobs that failed. With 10 files planned, 3 of them jobs and 1 failed, .made lists 9,
            // and the next run retries only the missing one if nothing else changes.
            var waiting = jobs.Where(j => j.Step == step && !written.ContainsKey((step, j.File.Path))).Select(j => j.File).ToHashSet();
            WriteMade(step, plan.Where(f => !waiting.Contains(f)));
            if (waiting.Count > 0)
                continue;

            // Old files go first, so that Finish finds only planned ones.
            RemoveOthers(step, plan);
            Guard(step, errors, () =>
            {
                step.Finish(content);
                File.WriteAllText(StampOf(step), changed.First(s => s.step == step).sources);
            });
        }

        shared.Tidy();
        progress.End(
            errors.IsEmpty
                ? $"Content: {jobs.Count} files built in {clock.Elapsed.TotalSeconds.ToString("0.0", CultureInfo.InvariantCulture)} s"
                : null);
        // Steps can share sources and report the same fault, and parallel work reports in any
        // order; hence no repeats and a sorted list.
        return [.. errors.Distinct().Order(StringComparer.Ordinal)];
    }

    /// <summary>
    /// Lies beside the step's folder and not in it, where RemoveOthers would delete it.
    /// </summary>
    private string StampOf(IContentStep step) => Path.Combine(content.Built, $".{step.Folder}.sources");

    private string MadeOf(IContentStep step) => Path.Combine(content.Built, $".{step.Folder}.made");

    private bool IsCurrent(IContentStep step, string sources) => File.Exists(StampOf(step)) && File.ReadAllText(StampOf(step)) == sources;

    // Times and sizes stand in for contents here: a touched file costs a plan, and its fingerprint then saves the work.
    private string SourceList(IContentStep step) =>
        string.Join('\n', step.Sources.SelectMany(source => content.Files(source)).Select(path =>
    {
        var file = new FileInfo(path);
        return $"{path}\t{file.Length}\t{file.LastWriteTimeUtc.Ticks}";
    }).Prepend(TOOL + step.Program));

    /// <summary>
    /// Needs paths without tabs, each planned once: a repeated path makes ToDictionary throw.
    /// </summary>
    private Dictionary<string, string> ReadMade(IContentStep step) => File.Exists(MadeOf(step))
        ? File.ReadLines(MadeOf(step)).Select(line => line.Split('\t')).ToDictionary(l => l[0], l => l[1])
        : [];

    private void WriteMade(IContentStep step, IEnumerable<BuiltFile> files) =>
        File.WriteAllLines(MadeOf(step), files.Select(f => $"{f.Path}\t{f.Fingerprint}"));

    private void RemoveOthers(IContentStep step, IReadOnlyList<BuiltFile> plan)
    {
        // Full paths on both sides, so that different separators don't make a planned file look
        // foreign.
        var wanted = plan.Select(f => Path.GetFullPath(content.Output(step, f.Path))).ToHashSet();
        var folder = content.Output(step);
        if (!Directory.Exists(folder))
            return;

        foreach (var file in Directory.EnumerateFiles(folder, "*",
            SearchOption.AllDirectories).Where(f => !wanted.Contains(Path.GetFullPath(f))).ToList())
            File.Delete(file);
    }

    /// <summary>
    /// Keeps one failure from stopping the other work. A ContentException gives its message alone,
    /// as does each one in an aggregate of nothing else; other exceptions are reported whole, with
    /// their stack.
    /// </summary>
    private void Guard(IContentStep step, ConcurrentQueue<string> errors, Action work)
    {
        try
        {
            work();
        }
        catch (ContentException wrong)
        {
            errors.Enqueue(wrong.Message);
        }
        catch (AggregateException several) when (several.InnerExceptions.All(e => e is ContentException))
        {
            foreach (var wrong in several.InnerExceptions)
                errors.Enqueue(wrong.Message);
        }
        catch (Exception unexpected) when (unexpected is not OutOfMemoryException)
        {
            errors.Enqueue($"content/{step.Folder}: {unexpected}");
        }
    }
}
