using System.Data.Common;

namespace Trillium.Cloud;

/// <summary>All in which one database differs from another: one table of documents serves them all.</summary>
public abstract class Database
{
    public abstract DbConnection Open();

    /// <summary>Begins a commit that reads, decides and writes, and keeps all others from doing so until it ends.</summary>
    public abstract string Begin { get; }

    /// <summary>Says what the table and its indexes need, once they are there.</summary>
    public abstract string JsonType { get; }

    /// <summary>Adds what else the table needs, where it is missing.</summary>
    public virtual string? Columns => null;

    /// <summary>A document's JSON as a value for its column.</summary>
    public abstract string JsonValue(string parameter);

    /// <summary>The value behind a field's path, as it is compared and ordered by.</summary>
    public abstract string Field(string path);

    /// <summary>What a field is compared with; the answer is how it stands in the query.</summary>
    public abstract string Value(object? value, Func<object, string> parameter);

    /// <summary>Whether a number never equals a text or a flag.</summary>
    public virtual bool KnowsKinds => false;

    /// <summary>True where the field holds a value of the same kind as this one, so that texts are never larger than numbers.</summary>
    public abstract string IsLike(string path, object? value);

    /// <summary>Whether others may have written since it was asked last.</summary>
    public abstract bool HasNews(DbConnection connection);

    /// <summary>Called by databases that hear of news at once, in place of being asked.</summary>
    public Action? Wake { get; set; }

    /// <summary>Looks at what the table holds, so that the right index is taken for each question; null where it knows by itself.</summary>
    public virtual string? Survey => null;

    /// <summary>Tells others that something was written; part of the commit.</summary>
    public virtual string? Announcement => null;

    /// <summary>Another writer was in the way: the same once more will do.</summary>
    public abstract bool IsBusy(Exception error);

    /// <summary>What it holds cannot be read any more, now or later.</summary>
    public virtual bool IsDamaged(Exception error) => false;

    /// <summary>Whether a damaged one may give way to a new one; else somebody has to bring back what was lost.</summary>
    public virtual bool CanBeginAnew => false;

    /// <summary>Puts a damaged one aside.</summary>
    public virtual void BeginAnew() { }
}
